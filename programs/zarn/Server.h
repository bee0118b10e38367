#pragma once

#include "CloudClient.h"
#include "Methods.h"

#include "ipc/KLocalServer.h"
#include "platform/KernelEvent.h"

#include <QTimer>

// Where programs reach the cloud service. It says when nobody has been there for a while.
class Server : public KLocalServer
{
    Q_OBJECT

public:
    using State = std::function<vek::zarn::CloudState()>;

    Server(const Methods& methods, State state);
    ~Server() override;

    // False when another process does it.
    bool start();

    // To all clients at once.
    vek::zarn::CloudClientCobClient& everybody() { return m_everybody; }
    void tellState();

Q_SIGNALS:
    // From now on it hears what everybody is told.
    void clientArrived();
    void commandArrived(const QString& commandLine);
    // Now and then, until a client comes.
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
