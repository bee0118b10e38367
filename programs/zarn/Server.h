#pragma once

#include "CloudClient.h"
#include "Methods.h"

#include "ipc/KLocalServer.h"
#include "platform/KernelEvent.h"

#include <QTimer>

// Accepts the connections of programs to the cloud service, and reports when there were none for a while.
class Server : public KLocalServer
{
    Q_OBJECT

public:
    using State = std::function<vek::zarn::CloudState()>;

    Server(const Methods& methods, State state);
    ~Server() override;

    // Returns false if another process already does this.
    bool start();

    // Returns a client that sends to all connected programs.
    vek::zarn::CloudClientCobClient& everybody() { return m_everybody; }
    void tellState();

Q_SIGNALS:
    // Emitted when a client has connected. From then on, it receives what is sent to everybody().
    void clientArrived();
    void commandArrived(const QString& commandLine);
    // Emitted from time to time while no client is connected.
    void isIdle();

protected:
    std::shared_ptr<KIPCServerConnection> createConnection(quintptr pipe) override;

private:
    class Answers;

    const Methods& m_methods;
    const State m_state;
    vek::zarn::CloudClientCobClient m_everybody;
    std::unique_ptr<platform::KernelEvent> m_isReady;
    int m_clients = 0;
    QTimer m_idle;
};
