#include "services/domains/DomainRecords.h"

namespace {

int defaultPort(const QString& scheme)
{
    if (scheme == "https")
        return 443;
    return scheme == "http" ? 80 : 0;
}

} // namespace

QString composeDomainUrl(const KDomainAddress& address)
{
    QString url;
    if (!address.scheme.isEmpty())
        url = address.scheme + "://";
    url += address.host;
    if (address.port >= 1 && address.port != defaultPort(address.scheme))
        url += ':' + QString::number(address.port);
    return url + address.path;
}
