#pragma once

#include "services/domains/DomainSource.h"

// The service addresses of one user, who needn't be signed in. They are read from the copy that
// KAccountRegionDomainConfig has written, which is never changed here. Not thread-safe; guarded by its owner.
class KUserDomainConfigCache
{
public:
    // Reads the user's copy unless it was read already. Returns whether there are addresses.
    bool loadUserConfig(const QString& userId);
    KDomainService getDomainService(const QString& service) const { return m_services.value(service); }
    // Reads the file again if changedPath is its path.
    void reload(const QString& changedPath);

private:
    bool loadCacheFile();

    QString m_cacheFilePath;
    DomainServices m_services;
};
