#pragma once

#include "NativeObjects.h"
#include "web/bridge/nativex/WarIpcBase.h"

#include <QSocketNotifier>
#include <QTimer>

#include <map>
#include <memory>

class ClientChannel;

// Serves all clients of a service while there are any.
class NativeXService : public WarIpcBase
{
public:
    explicit NativeXService(const QString& name);
    ~NativeXService() override;

    // Returns false if another process already serves them.
    bool start();

private:
    // Opens the channels of new clients and closes those of clients that have ended. Quits the program after
    // the last one.
    void followClients();
    void updateChannels();

    NativeObjects m_objects;
    std::map<quint32, std::unique_ptr<ClientChannel>> m_channels;
    // Shows clients that the service is running.
    std::unique_ptr<platform::KernelEvent> m_live;
    QSocketNotifier m_arrivals;
    QTimer m_look;
};
