#include "servers/ServerList.h"

namespace servers {

// Each is written in the file of its name.
void addAppConfigServer(Servers& servers);
void addAppIconServer(Servers& servers);
void addCdnServer(Servers& servers);
void addCollectionServer(Servers& servers);
void addDomainServer(Servers& servers);
void addFeatureConfigServer(Servers& servers);
void addFileServer(Servers& servers);
void addGroundConfigServer(Servers& servers);
void addPluginFlowServer(Servers& servers);
void addPluginListServer(Servers& servers);
void addProbeServer(Servers& servers);
void addPluginServer(Servers& servers);
void addPurchaseServer(Servers& servers);

void addAllServers(Servers& servers)
{
    addAppConfigServer(servers);
    addAppIconServer(servers);
    addCdnServer(servers);
    addCollectionServer(servers);
    addDomainServer(servers);
    addFeatureConfigServer(servers);
    addFileServer(servers);
    addGroundConfigServer(servers);
    addPluginFlowServer(servers);
    addPluginListServer(servers);
    addProbeServer(servers);
    addPluginServer(servers);
    addPurchaseServer(servers);
}

} // namespace servers
