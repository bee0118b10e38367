#pragma once

#include <QObject>

#include <memory>

class IKNetworkMonitor;

// Reports once that the network is available again, so that failed requests can be repeated. Detects changes
// of the computer's own network immediately, others by regular checks. GUI thread only.
class NetworkReturn : public QObject
{
    Q_OBJECT

public:
    explicit NetworkReturn(QObject* parent);
    ~NetworkReturn() override;

    // Starts waiting for the network.
    void await();

Q_SIGNALS:
    void returned();

private:
    void onStateChanged(bool isOnline);

    std::shared_ptr<IKNetworkMonitor> m_monitor; // null unless waiting
};
