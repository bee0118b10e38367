/*
 * Turns the IDs stored for a user into the path of a cache file and parses that file into the
 * service addresses. loadUserConfig() chooses the path, reload() reacts to a change of that same
 * file, and both read through loadCacheFile().
 */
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
    // The IDs are stored for one user only. Another user's may have replaced them.
    if (!KAccountRegionDomainConfig::readUserDomainParams(userId, companyId, coaId))
        return !m_services.isEmpty();
    // A user with neither ID gets an empty path. This drops the addresses of the user before, and
    // the result is false.
    const bool hasOwnServers = !companyId.isEmpty() || !coaId.isEmpty();
    const QString path =
        hasOwnServers ? domainCacheFile(KAccountRegionDomainConfig::accountRegionConfigUrls(coaId, companyId))
                      : QString();
    // Without addresses the file is tried again even if the path is the same, because it may have
    // been written since.
    if (path == m_cacheFilePath && !m_services.isEmpty())
        return true;
    m_cacheFilePath = path;
    m_services.clear();
    return loadCacheFile();
}

void KUserDomainConfigCache::reload(const QString& changedPath)
{
    if (changedPath != m_cacheFilePath)
        return;
    // Cleared first, so that a file that can no longer be opened leaves no outdated addresses.
    m_services.clear();
    loadCacheFile();
}

bool KUserDomainConfigCache::loadCacheFile()
{
    if (m_cacheFilePath.isEmpty())
        return false;
    // Held until the function returns, so it covers opening, reading and parsing.
    const platform::WholeFileLock lock(m_cacheFilePath);
    QFile file(m_cacheFilePath);
    if (!file.open(QFile::ReadOnly))
        return false;
    const KDomainConfigSignInfo signInfo{KDomainConfigSignInfo::Digest,
                                         krt::kcc::flushRead(cacheSignKey(m_cacheFilePath)).toString()};
    return parseDomainConfig(file.readAll(), true, krt::kcmc::support("DomainCfgVerifySignature"), signInfo,
                             false, m_services);
}
