#include "net/NetworkMonitorWinImpl.h"

#include "platform/NetworkWatch.h"
#include "runtime/KxLoggerLite.h"

namespace {

void log(const char* operation, const char* message)
{
    KxLoggerLite::writeInfo("rodurodcommon", QString("[%1] %2").arg(operation, message));
}

} // namespace

std::shared_ptr<IKNetworkMonitor> NetworkMonitorWinImpl::createNetworkMonitor(const Callback& callback)
{
    return std::make_shared<NetworkMonitorWinImpl>(callback);
}

NetworkMonitorWinImpl::NetworkMonitorWinImpl(const Callback& callback)
    : m_callback(callback)
{}

NetworkMonitorWinImpl::~NetworkMonitorWinImpl()
{
    cancelListenNetworkRecover();
}

void NetworkMonitorWinImpl::listenNetworkRecover()
{
    if (m_watch)
        cancelListenNetworkRecover();
    m_isOnline = platform::isConnectedToInternet();
    m_watch = std::make_unique<platform::NetworkWatch>([this] { checkNetwork(); });
    log("NetworkMonitorWinImpl::listenNetworkRecover",
        m_watch->isValid() ? "listenNetworkRecover" : "the system doesn't tell of changes");
}

void NetworkMonitorWinImpl::cancelListenNetworkRecover()
{
    log("NetworkMonitorWinImpl::cancelListenNetworkRecover", "cancelListenNetworkRecover");
    m_watch.reset();
}

void NetworkMonitorWinImpl::checkNetwork()
{
    const bool isOnline = platform::isConnectedToInternet();
    if (isOnline == m_isOnline)
        return;
    m_isOnline = isOnline;
    const Callback copy = m_callback; // it may delete the original
    if (copy)
        copy(isOnline);
}
