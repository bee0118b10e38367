#pragma once

#include "platform/Export.h"

#include <QThread>

class KWebsocket;

// Runs a WebSocket, which has no parent, on a thread of its own. The socket is closed when the thread ends;
// the object stays the caller's.
class CORVANE_EXPORT KWebsocketThread : public QThread
{
    Q_OBJECT

public:
    KWebsocketThread(QObject* parent, KWebsocket* websocket);
    // Waits for the thread.
    ~KWebsocketThread() override;

protected:
    void run() override;

private:
    KWebsocket* const m_websocket;
};
