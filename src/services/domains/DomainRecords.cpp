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

bool matchesAddress(const QString& pattern, const QString& text)
{
    const int star = pattern.indexOf('*');
    if (star < 0)
        return pattern.compare(text, Qt::CaseInsensitive) == 0;
    const QString before = pattern.left(star);
    const QString after = pattern.mid(star + 1);
    const int length = text.size() - before.size() - after.size();
    return length > 0 && text.startsWith(before, Qt::CaseInsensitive) &&
           text.endsWith(after, Qt::CaseInsensitive) && !text.mid(star, length).contains('.');
}

bool isServedAt(const KDomainService& service, const QString& scheme, const QString& host)
{
    return std::any_of(service.zones.begin(), service.zones.end(), [&](const KDomainAddress& address) {
        return address.scheme == scheme && matchesAddress(address.host, host);
    });
}
