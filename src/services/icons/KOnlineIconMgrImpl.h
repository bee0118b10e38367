#pragma once

#include "services/icons/IOnlineIconMgr.h"

#include <QString>

#include <memory>

class KOnlineIconLoader;
class KOnlineIconResLoader;

// Makes both loaders when they are first wanted and owns them. The proxy owns it.
class KOnlineIconMgrImpl : public IOnlineIconMgr
{
public:
    KOnlineIconMgrImpl();
    ~KOnlineIconMgrImpl() override;

    IOnlineIconLoader* onlineIconLoader() override;
    IOnlineIconResLoader* onlineIconResLoader() override;

private:
    const QString m_cacheDir;
    // The first outlives the second, which uses it.
    std::unique_ptr<KOnlineIconResLoader> m_resLoader;
    std::unique_ptr<KOnlineIconLoader> m_iconLoader;
};
