#include "net/NetworkReturn.h"

#include "net/KNetworkStateMaintainer.h"
#include "net/NetworkMonitorWinImpl.h"

NetworkReturn::NetworkReturn(QObject* parent)
    : QObject(parent)
{}

NetworkReturn::~NetworkReturn() = default;

void NetworkReturn::await()
{
    m_monitor =
        NetworkMonitorWinImpl::createNetworkMonitor([this](bool isOnline) { onStateChanged(isOnline); });
    m_monitor->listenNetworkRecover();
    if (KNetworkStateMaintainer* const probes = KNetworkStateMaintainer::instance())
        connect(probes, &KNetworkStateMaintainer::networkStateChange, this, &NetworkReturn::onStateChanged,
                Qt::UniqueConnection);
}

void NetworkReturn::onStateChanged(bool isOnline)
{
    if (!isOnline)
        return;
    // Deleted later, because the monitor may be calling this function.
    const auto tell = [this] {
        if (std::exchange(m_monitor, nullptr))
            Q_EMIT returned();
    };
    QMetaObject::invokeMethod(this, tell, Qt::QueuedConnection);
}

#include "moc_NetworkReturn.cpp"
