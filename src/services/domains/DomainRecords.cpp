#include "services/domains/DomainRecords.h"

#include <algorithm>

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

bool isServedAt(const KDomainService& service, const QString& scheme, const QString& host)
{
    return std::any_of(service.zones.begin(), service.zones.end(), [&](const KDomainAddress& address) {
        return address.scheme == scheme && address.host.compare(host, Qt::CaseInsensitive) == 0;
    });
}
