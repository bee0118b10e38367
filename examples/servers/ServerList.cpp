#include "servers/ServerList.h"

#include "servers/PluginPackages.h"

namespace servers {

// Each function is in the file with its name.
void addAppCentreServer(Servers& servers);
void addAppConfigServer(Servers& servers);
void addAppIconServer(Servers& servers);
void addAssistantServer(Servers& servers);
void addCdnServer(Servers& servers);
void addCloudServer(Servers& servers);
void addCollectionServer(Servers& servers);
void addDomainServer(Servers& servers);
void addFeatureConfigServer(Servers& servers);
void addFileServer(Servers& servers);
void addGroundConfigServer(Servers& servers);
void addHostileServer(Servers& servers);
void addOpenPlatformServer(Servers& servers);
void addPluginChannelServer(Servers& servers, const Publication& publication);
void addPluginFlowServer(Servers& servers, const Publication& publication);
void addPluginListServer(Servers& servers, const Publication& publication);
void addProbeServer(Servers& servers);
void addPluginServer(Servers& servers);
void addPurchaseServer(Servers& servers);
void addStorageServer(Servers& servers);
void addStoreServer(Servers& servers);

void addAllServers(Servers& servers)
{
    const auto publication = std::make_shared<std::atomic<int>>(1);
    addAppCentreServer(servers);
    addAppConfigServer(servers);
    addAppIconServer(servers);
    addAssistantServer(servers);
    addCdnServer(servers);
    addCloudServer(servers);
    addCollectionServer(servers);
    addDomainServer(servers);
    addFeatureConfigServer(servers);
    addFileServer(servers);
    addGroundConfigServer(servers);
    addHostileServer(servers);
    addOpenPlatformServer(servers);
    addPluginChannelServer(servers, publication);
    addPluginFlowServer(servers, publication);
    addPluginListServer(servers, publication);
    addProbeServer(servers);
    addPluginServer(servers);
    addPurchaseServer(servers);
    addStorageServer(servers);
    addStoreServer(servers);
}

} // namespace servers
