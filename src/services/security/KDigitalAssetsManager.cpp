/*
 * Creates each manager at the first request and then returns the same pointer, which callers
 * mustn't delete or use after this object is gone. Nothing locks the creation.
 */
#include "services/security/KDigitalAssetsManager.h"

#include "services/security/KUnifiedCloudFileManager.h"
#include "services/security/KWebPluginsManager.h"

namespace kdam {

IKUnifiedCloudFileManager* KDigitalAssetsManager::getUnifiedCloudFileManager()
{
    if (!m_cloudFiles)
        m_cloudFiles = std::make_unique<KUnifiedCloudFileManager>();
    return m_cloudFiles.get();
}

IKWebPluginsManager* KDigitalAssetsManager::getWebPluginsManager()
{
    if (!m_webPlugins)
        m_webPlugins = std::make_unique<KWebPluginsManager>();
    return m_webPlugins.get();
}

} // namespace kdam
