/*
 * Creates the loaders on demand and gives both the same folder, so that the icons are searched for
 * where the downloads are saved.
 */
#include "services/icons/KOnlineIconMgrImpl.h"

#include "platform/krt/dirs.h"
#include "services/icons/KOnlineIconLoader.h"
#include "services/icons/KOnlineIconResLoader.h"

KOnlineIconMgrImpl::KOnlineIconMgrImpl()
    : m_cacheDir(krt::dirs::halvaneHome() + "/sulohome/onlineicon")
{}

KOnlineIconMgrImpl::~KOnlineIconMgrImpl() = default;

IOnlineIconLoader* KOnlineIconMgrImpl::onlineIconLoader()
{
    if (!m_iconLoader) {
        // The folder is listed once per suffix; svg comes first and is therefore preferred.
        const QVector<KIconEngine::IconDir> searchDirs = {{m_cacheDir, "svg"}, {m_cacheDir, "png"}};
        m_iconLoader = std::make_unique<KOnlineIconLoader>(*onlineIconResLoader(), searchDirs);
    }
    return m_iconLoader.get();
}

IOnlineIconResLoader* KOnlineIconMgrImpl::onlineIconResLoader()
{
    if (!m_resLoader)
        m_resLoader = std::make_unique<KOnlineIconResLoader>(m_cacheDir);
    return m_resLoader.get();
}
