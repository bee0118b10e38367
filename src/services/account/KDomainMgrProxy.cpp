#include "services/account/KDomainMgrProxy.h"

#include "platform/AddressForLog.h"
#include "runtime/KxLoggerLite.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

namespace kacctoutsdk {

namespace {

constexpr char LogTag[] = "KDomainMgrProxy";

} // namespace

bool KDomainMgrProxy::setCustomDomain(const QString& configUrls, const QString& config, QString& cachePath)
{
    KDomainMgr* const domains = corvane::domainMgr();
    if (!domains)
        return false;
    KxLoggerLite::writeInfo(LogTag, "KDomainMgrProxy::setCustomDomain configUrls=" +
                                        platform::addressForLog(configUrls));
    m_configUrls = configUrls;
    return domains->setCustomDomain(configUrls, config, cachePath);
}

bool KDomainMgrProxy::loadCustomDomain(const QString& configUrls)
{
    KDomainMgr* const domains = corvane::domainMgr();
    if (!domains)
        return false;
    KxLoggerLite::writeInfo(LogTag, "KDomainMgrProxy::loadCustomDomain configUrls=" +
                                        platform::addressForLog(configUrls));
    m_configUrls = configUrls;
    return domains->loadCustomDomainCache(configUrls);
}

void KDomainMgrProxy::clearCustomDomain()
{
    KDomainMgr* const domains = corvane::domainMgr();
    if (!domains)
        return;
    KxLoggerLite::writeInfo(LogTag, "KDomainMgrProxy::clearCustomDomain");
    m_configUrls.clear();
    domains->clearCustomDomain();
}

bool KDomainMgrProxy::removeCustomDomain(const QString& configUrls)
{
    KDomainMgr* const domains = configUrls.isEmpty() ? nullptr : corvane::domainMgr();
    if (!domains)
        return false;
    KxLoggerLite::writeInfo(LogTag, "KDomainMgrProxy::removeCustomDomain configUrls=" +
                                        platform::addressForLog(configUrls));
    return domains->removeCustomDomainCache(configUrls);
}

bool KDomainMgrProxy::isUseCustomDomain()
{
    const KDomainMgr* const domains = corvane::domainMgr();
    return domains && domains->isUseCustomDomain();
}

QString KDomainMgrProxy::customDomain()
{
    return m_configUrls;
}

QString KDomainMgrProxy::getDomainUrl(const QString& service)
{
    return corvane::domainUrl(service);
}

} // namespace kacctoutsdk

#include "moc_KDomainMgrProxy.cpp"
