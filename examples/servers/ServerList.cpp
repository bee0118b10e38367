#include "servers/ServerList.h"

namespace servers {

// Each is written in the file of its name.
void addAppConfigServer(Servers& servers);
void addDomainServer(Servers& servers);
void addFileServer(Servers& servers);
void addGroundConfigServer(Servers& servers);
void addProbeServer(Servers& servers);
void addPluginServer(Servers& servers);

void addAllServers(Servers& servers)
{
    addAppConfigServer(servers);
    addDomainServer(servers);
    addFileServer(servers);
    addGroundConfigServer(servers);
    addProbeServer(servers);
    addPluginServer(servers);
}

} // namespace servers
