/*
 * Rewrites Qt's error text.
 */
#include "platform/download/network/ReplyError.h"

#include "platform/AddressForLog.h"

#include <QNetworkReply>

QString platform::errorForLog(const QNetworkReply& reply)
{
    const QString address = reply.url().toString();
    // Replacing an empty address would insert the log form between all characters.
    return address.isEmpty() ? reply.errorString()
                             : reply.errorString().replace(address, addressForLog(reply.url()));
}
