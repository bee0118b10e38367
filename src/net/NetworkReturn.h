#pragma once

#include <QObject>

#include <memory>

class IKNetworkMonitor;

// Tells once that the network is there again, for what has failed without it. The machine's own network tells
// at once, what lies behind it is probed now and then. GUI thread only.
class NetworkReturn : public QObject
{
    Q_OBJECT

public:
    explicit NetworkReturn(QObject* parent);
    ~NetworkReturn() override;

    // From now on.
    void await();

Q_SIGNALS:
    void returned();

private:
    void onStateChanged(bool isOnline);

    std::shared_ptr<IKNetworkMonitor> m_monitor; // while somebody waits
};
