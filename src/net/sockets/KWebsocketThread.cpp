#include "net/sockets/KWebsocketThread.h"

#include "net/sockets/KWebsocket.h"

KWebsocketThread::KWebsocketThread(QObject* parent, KWebsocket* websocket)
    : QThread(parent)
    , m_websocket(websocket)
{
    m_websocket->moveToThread(this);
    start();
}

KWebsocketThread::~KWebsocketThread()
{
    quit();
    wait();
}

void KWebsocketThread::run()
{
    QThread::run();
    m_websocket->releaseSocket();
}

#include "moc_KWebsocketThread.cpp"
