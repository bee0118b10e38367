#include "services/domains/OwnHosts.h"

#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

#include <QCoreApplication>
#include <QSet>
#include <QUrl>

namespace corvane {

bool isOwnHost(const QUrl& url)
{
    const QString host = url.host(QUrl::FullyDecoded);
    const QString maker = QCoreApplication::organizationDomain();
    if (!url.isValid() || host.isEmpty())
        return false;
    if (url.scheme() == "https" && !maker.isEmpty() && (host == maker || host.endsWith('.' + maker)))
        return true;
    const KDomainMgr* const domains = domainMgr();
    return domains && domains->isServiceHost(url.scheme(), host);
}

std::vector<OwnServer> ownServers()
{
    std::vector<OwnServer> servers;
    if (const QString maker = QCoreApplication::organizationDomain(); !maker.isEmpty())
        servers.push_back({"https://" + maker + '/', '.' + maker});
    const QString covered = servers.empty() ? QString() : servers[0].domain;
    const KDomainMgr* const domains = domainMgr();
    if (!domains)
        return servers;
    QSet<QString> known;
    for (const KDomainServiceState& service : domains->getServiceStates()) {
        const QUrl url(service.url);
        const QString server = url.adjusted(QUrl::RemovePath | QUrl::RemoveQuery).toString() + '/';
        const bool isCovered = url.scheme() == "https" && !covered.isEmpty() && url.host().endsWith(covered);
        if (url.host().isEmpty() || isCovered || known.contains(server))
            continue;
        known.insert(server);
        servers.push_back({server, url.host()});
    }
    return servers;
}

} // namespace corvane
