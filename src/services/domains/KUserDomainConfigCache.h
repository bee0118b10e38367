#pragma once

#include "services/domains/DomainSource.h"

// The addresses of one user, who need not be the one that is signed in: those of the copy that the account's
// own source has written. Read only; its owner guards it.
class KUserDomainConfigCache
{
public:
    // Reads the user's copy unless it was read already. Returns whether there are addresses.
    bool loadUserConfig(const QString& userId);
    KDomainService getDomainService(const QString& service) const { return m_services.value(service); }
    // Reads the file again if it is this one.
    void reload(const QString& changedPath);

private:
    bool loadCacheFile();

    QString m_cacheFilePath;
    DomainServices m_services;
};
