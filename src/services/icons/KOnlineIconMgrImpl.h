#pragma once

#include "services/icons/IOnlineIconMgr.h"

#include <QString>

#include <memory>

class KOnlineIconLoader;
class KOnlineIconResLoader;

// Owns the two loaders, which are created when they are first needed. Owned by the proxy.
class KOnlineIconMgrImpl : public IOnlineIconMgr
{
public:
    KOnlineIconMgrImpl();
    ~KOnlineIconMgrImpl() override;

    IOnlineIconLoader* onlineIconLoader() override;
    IOnlineIconResLoader* onlineIconResLoader() override;

private:
    const QString m_cacheDir;
    // Declared first because m_iconLoader uses it until it is destroyed.
    std::unique_ptr<KOnlineIconResLoader> m_resLoader;
    std::unique_ptr<KOnlineIconLoader> m_iconLoader;
};
