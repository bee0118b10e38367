#pragma once

#include "platform/Export.h"

#include <QThread>

class KWebsocket;

// A thread for a WebSocket, which must have no parent. Closes the socket when it ends. Doesn't take ownership
// of the WebSocket.
class CORVANE_EXPORT KWebsocketThread : public QThread
{
    Q_OBJECT

public:
    KWebsocketThread(QObject* parent, KWebsocket* websocket);
    // Waits until the thread has ended.
    ~KWebsocketThread() override;

protected:
    void run() override;

private:
    KWebsocket* const m_websocket;
};
