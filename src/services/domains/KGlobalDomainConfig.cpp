#include "services/domains/KGlobalDomainConfig.h"

#include "platform/krt/kcmc.h"

#include <QUrl>

bool KGlobalDomainConfig::initConfig()
{
    const QUrl url(krt::kcmc::value("DomainMgrGlobalAccountDomainUrl", "value"));
    const QString host = url.host(QUrl::FullyDecoded);
    if (host.isEmpty())
        return false;
    const KDomainAddress address{url.scheme(), host, url.path(QUrl::FullyDecoded), url.port()};
    setDomainConfig({{"account", {"account", {{"DEFAULT", address}}}}});
    return true;
}

#include "moc_KGlobalDomainConfig.cpp"
