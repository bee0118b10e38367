#include "platform/AddressForLog.h"

#include <QNetworkReply>

QString platform::addressForLog(const QUrl& address)
{
    if (address.scheme() == "data" || address.scheme() == "javascript")
        return address.scheme() + ':';
    return address.toString(QUrl::RemoveUserInfo | QUrl::RemoveQuery | QUrl::RemoveFragment);
}

QString platform::errorForLog(const QNetworkReply& reply)
{
    const QString address = reply.url().toString();
    return address.isEmpty() ? reply.errorString()
                             : reply.errorString().replace(address, addressForLog(reply.url()));
}
