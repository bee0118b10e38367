#include "LocalServers.h"

servers::Servers& localServers()
{
    static servers::Servers all;
    return all;
}

bool startLocalServers()
{
    const bool isStarted = localServers().start(servers::Servers::UsualPort, servers::Servers::usualFolder());
    localServers().trustCertificate();
    return isStarted;
}
