/*
 * Decides which servers belong to the suite: the maker's domain and the service addresses that
 * KDomainMgr holds at the moment. isOwnHost() tests one URL, and ownServers() lists the servers,
 * leaving out HTTPS subdomains that the first entry covers. Without a KDomainMgr both know the
 * maker's domain alone.
 */
#include "services/domains/OwnHosts.h"

#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

#include <QSet>
#include <QUrl>

namespace corvane {

bool isOwnHost(const QUrl& url)
{
    const QString host = url.host(QUrl::FullyDecoded);
    const QString maker = MakerDomain;
    if (!url.isValid() || host.isEmpty())
        return false;
    // The dot keeps out names that merely end alike: a.halvane.example matches, nothalvane.example
    // doesn't.
    if (url.scheme() == "https" && (host == maker || host.endsWith('.' + maker)))
        return true;
    const KDomainMgr* const domains = domainMgr();
    return domains && domains->isServiceHost(url.scheme(), host);
}

std::vector<OwnServer> ownServers()
{
    const QString maker = MakerDomain;
    const QString covered = '.' + maker;
    std::vector<OwnServer> servers{{"https://" + maker + '/', covered}};
    const KDomainMgr* const domains = domainMgr();
    if (!domains)
        return servers;
    QSet<QString> known;
    for (const KDomainServiceState& service : domains->getServiceStates()) {
        const QUrl url(service.url);
        const QString server = url.adjusted(QUrl::RemovePath | QUrl::RemoveQuery).toString() + '/';
        const bool isCovered = url.scheme() == "https" && url.host().endsWith(covered);
        if (url.host().isEmpty() || isCovered || known.contains(server))
            continue;
        known.insert(server);
        servers.push_back({server, url.host()});
    }
    return servers;
}

} // namespace corvane
