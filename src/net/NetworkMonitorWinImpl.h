#pragma once

#include "net/IKNetworkMonitor.h"
#include "platform/Export.h"

#include <functional>
#include <memory>

namespace platform {
class NetworkWatch;
}

// Calls back with whether the machine is online, each time that changes while it listens.
class CORVANE_EXPORT NetworkMonitorWinImpl : public IKNetworkMonitor
{
public:
    using Callback = std::function<void(bool isOnline)>;

    static std::shared_ptr<IKNetworkMonitor> createNetworkMonitor(const Callback& callback);

    explicit NetworkMonitorWinImpl(const Callback& callback);
    ~NetworkMonitorWinImpl() override;

    void listenNetworkRecover() override;
    void cancelListenNetworkRecover() override;

private:
    void checkNetwork();

    const Callback m_callback;
    std::unique_ptr<platform::NetworkWatch> m_watch;
    bool m_isOnline = true;
};
