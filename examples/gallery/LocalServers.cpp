/*
 * Holds the one set of test servers for this program and starts it at most once.
 */
#include "LocalServers.h"

servers::Servers& localServers()
{
    static servers::Servers all;
    return all;
}

bool startLocalServers()
{
    servers::Servers& all = localServers();
    const QString folder = servers::Servers::usualFolder();
    // Stops at the first success, so servers that already run are kept.
    const bool isStarted =
        all.isRunning() || all.start(servers::Servers::UsualPort, folder) || all.start(0, folder);
    if (isStarted)
        all.trustCertificate();
    return isStarted;
}
