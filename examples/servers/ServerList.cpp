#include "servers/ServerList.h"

namespace servers {

// Each is written in the file of its name.
void addFileServer(Servers& servers);

void addAllServers(Servers& servers)
{
    addFileServer(servers);
}

} // namespace servers
