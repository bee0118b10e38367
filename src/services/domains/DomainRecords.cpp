#include "services/domains/DomainRecords.h"

#include <algorithm>

namespace {

int defaultPort(const QString& scheme)
{
    if (scheme == "https")
        return 443;
    return scheme == "http" ? 80 : 0;
}

// A "*" in an address stands for one label's letters, such as the name of a zone.
bool isHostOf(const QString& pattern, const QString& host)
{
    const int star = pattern.indexOf('*');
    if (star < 0)
        return pattern.compare(host, Qt::CaseInsensitive) == 0;
    const QString before = pattern.left(star);
    const QString after = pattern.mid(star + 1);
    const int length = host.size() - before.size() - after.size();
    return length > 0 && host.startsWith(before, Qt::CaseInsensitive) &&
           host.endsWith(after, Qt::CaseInsensitive) && !host.mid(star, length).contains('.');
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
        return address.scheme == scheme && isHostOf(address.host, host);
    });
}
