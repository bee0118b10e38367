#include "platform/AddressForLog.h"

QString platform::addressForLog(const QUrl& address)
{
    if (address.scheme() == "data" || address.scheme() == "javascript")
        return address.scheme() + ':';
    return address.toString(QUrl::RemoveUserInfo | QUrl::RemoveQuery | QUrl::RemoveFragment);
}
