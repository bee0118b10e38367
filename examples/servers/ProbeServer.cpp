#include "servers/Servers.h"

namespace servers {

void addProbeServer(Servers& servers)
{
    servers.on("GET", "/robots.txt", "Tells programs that they are online", [](const Request&) {
        return Answer{200, "User-agent: *\nDisallow: /\n"};
    });
    servers.setProductValue("Value/NetworkState", "ProbeUrl", "http://%2/robots.txt");
}

} // namespace servers
