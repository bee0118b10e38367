#include "services/domains/KUserDomainConfigCache.h"

#include "platform/WholeFile.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "services/domains/DomainFiles.h"
#include "services/domains/KAccountRegionDomainConfig.h"

#include <QFile>

bool KUserDomainConfigCache::loadUserConfig(const QString& userId)
{
    QString companyId, coaId;
    if (!KAccountRegionDomainConfig::readUserDomainParams(userId, companyId, coaId))
        return false;
    m_cacheFilePath = domainCacheFile(KAccountRegionDomainConfig::accountRegionConfigUrls(coaId, companyId));
    return loadCacheFile();
}

void KUserDomainConfigCache::reload(const QString& changedPath)
{
    if (changedPath != m_cacheFilePath)
        return;
    m_services.clear();
    loadCacheFile();
}

bool KUserDomainConfigCache::loadCacheFile()
{
    const platform::WholeFileLock lock(m_cacheFilePath);
    QFile file(m_cacheFilePath);
    if (m_cacheFilePath.isEmpty() || !file.open(QFile::ReadOnly))
        return false;
    const KDomainConfigSignInfo signInfo{KDomainConfigSignInfo::Digest,
                                         krt::kcc::flushRead(cacheSignKey(m_cacheFilePath)).toString()};
    return parseDomainConfig(file.readAll(), true, krt::kcmc::support("DomainCfgVerifySignature"), signInfo,
                             false, m_services);
}
