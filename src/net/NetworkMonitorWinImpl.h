#pragma once

#include "net/IKNetworkMonitor.h"
#include "platform/Export.h"

#include <functional>
#include <memory>

namespace platform {
class NetworkWatch;
}

// Calls a function when the computer goes online or offline, while it is listening.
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
