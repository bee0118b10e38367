#pragma once

#include "NativeObjects.h"
#include "web/bridge/nativex/WarIpcBase.h"

#include <QSocketNotifier>
#include <QTimer>

#include <map>
#include <memory>

class ClientChannel;

// Handles the requests of all clients of one service, until the last client has ended.
class NativeXService : public WarIpcBase
{
public:
    explicit NativeXService(const QString& name);
    ~NativeXService() override;

    // Returns false if another process already provides the service.
    bool start();

private:
    // Opens channels for new clients and closes those of clients that have ended. Quits the program after the
    // last client has ended.
    void followClients();
    void updateChannels();

    NativeObjects m_objects;
    std::map<quint32, std::unique_ptr<ClientChannel>> m_channels;
    // Tells clients that the service is running.
    std::unique_ptr<platform::KernelEvent> m_live;
    QSocketNotifier m_arrivals;
    QTimer m_look;
};
