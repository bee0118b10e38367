#pragma once

#include "services/security/IKDigitalAssetsManager.h"

#include <memory>

namespace kdam {

// The library's implementation of IKDigitalAssetsManager. Owned by the cloud service's client.
class KDigitalAssetsManager final : public IKDigitalAssetsManager
{
public:
    IKUnifiedCloudFileManager* getUnifiedCloudFileManager() override;
    IKWebPluginsManager* getWebPluginsManager() override;

private:
    std::unique_ptr<IKUnifiedCloudFileManager> m_cloudFiles;
    std::unique_ptr<IKWebPluginsManager> m_webPlugins;
};

} // namespace kdam
