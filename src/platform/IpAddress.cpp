/*
 * Tries the text as IPv4, then IPv6, with a buffer for either.
 */
#include "platform/IpAddress.h"

#include <arpa/inet.h>

bool platform::isIpAddress(const QString& text)
{
    const QByteArray name = text.toUtf8();
    in6_addr address;
    return ::inet_pton(AF_INET, name, &address) == 1 || ::inet_pton(AF_INET6, name, &address) == 1;
}
