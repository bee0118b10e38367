#include "net/sockets/KWebsocketEx.h"

#include "net/sockets/KWebsocket.h"

#include <QPointer>
#include <QUrl>

KWebsocketEx::KWebsocketEx(QObject*) {}

KWebsocketEx::KWebsocketEx(const KWebsocket&) {}

KWebsocketEx::~KWebsocketEx()
{
    if (m_websocket) {
        m_websocket->readyToDisconnected();
        m_websocket->disconnectToServer();
    }
}

void KWebsocketEx::open(const QString& url)
{
    const QPointer<KWebsocketEx> guard(this);
    if (m_websocket)
        m_websocket->disconnectToServer();
    if (!guard)
        return;
    if (KWebsocket* const old = std::exchange(m_websocket, nullptr)) {
        old->disconnect(this);
        if (old->isSending()) {
            // It closes after sending its last message.
            connect(old, &KWebsocket::signal_disconnected, old, &QObject::deleteLater);
            Q_EMIT onclose(QString());
            if (!guard)
                return;
        } else {
            // The connection was never opened.
            old->readyToDisconnected();
            old->deleteLater();
        }
    }
    const QUrl address(url);
    m_websocket = new KWebsocket(this, QString(), address.scheme() == "wss" || address.scheme() == "https");
    connect(m_websocket, &KWebsocket::signal_connected, this, &KWebsocketEx::on_connected);
    connect(m_websocket, &KWebsocket::signal_disconnected, this, &KWebsocketEx::on_disconnected);
    connect(m_websocket, &KWebsocket::signal_error, this, &KWebsocketEx::on_error);
    connect(m_websocket, &KWebsocket::signal_messageReceived, this, &KWebsocketEx::on_messageReceived);
    m_websocket->connectToServer(address);
}

void KWebsocketEx::close()
{
    if (m_websocket)
        m_websocket->disconnectToServer();
}

void KWebsocketEx::send(const QString& text)
{
    if (m_websocket)
        m_websocket->send(text);
}

bool KWebsocketEx::isCurrent() const
{
    return m_websocket && sender() == m_websocket;
}

void KWebsocketEx::on_connected()
{
    if (isCurrent())
        Q_EMIT onopen(QString());
}

void KWebsocketEx::on_disconnected()
{
    if (!isCurrent())
        return;
    m_websocket->deleteLater();
    m_websocket = nullptr;
    Q_EMIT onclose(QString());
}

void KWebsocketEx::on_error(int)
{
    if (isCurrent())
        Q_EMIT onerror(QString());
}

void KWebsocketEx::on_messageReceived(const QByteArray& data, bool)
{
    if (isCurrent())
        Q_EMIT onmessage(QString::fromUtf8(data));
}

#include "moc_KWebsocketEx.cpp"
