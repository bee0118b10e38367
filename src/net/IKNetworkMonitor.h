#pragma once

// Reports when the network becomes available or unavailable. GUI thread only.
class IKNetworkMonitor
{
public:
    virtual void listenNetworkRecover() = 0;
    virtual void cancelListenNetworkRecover() = 0;
    virtual ~IKNetworkMonitor() = default;
};
