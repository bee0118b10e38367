#include "platform/download/network/Replies.h"

#include "platform/AddressForLog.h"

#include <QNetworkReply>

QString platform::errorForLog(const QNetworkReply& reply)
{
    const QString address = reply.url().toString();
    return address.isEmpty() ? reply.errorString()
                             : reply.errorString().replace(address, addressForLog(reply.url()));
}

void platform::dropReply(QPointer<QNetworkReply>& reply, const QObject* owner)
{
    if (!reply)
        return;
    reply->disconnect(owner);
    reply->abort();
    reply->deleteLater();
    reply = nullptr;
}
