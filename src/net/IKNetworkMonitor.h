#pragma once

// Tells when the network comes or goes. GUI thread only.
class IKNetworkMonitor
{
public:
    virtual void listenNetworkRecover() = 0;
    virtual void cancelListenNetworkRecover() = 0;
    virtual ~IKNetworkMonitor() = default;
};
