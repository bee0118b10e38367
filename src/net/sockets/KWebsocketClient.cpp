#include "net/sockets/KWebsocketClient.h"

#include "net/sockets/KWebsocketFrame.h"
#include "net/sockets/KWebsocketThread.h"

#include <QHostInfo>
#include <QThread>

namespace {

// The number of checks during the longest allowed silence.
constexpr int ChecksPerSilence = 3;

} // namespace

KWebsocketClient::KWebsocketClient(const QUrl& serverUrl, const QString& protocol,
                                   const QMap<QString, QString>& requestHeaders, QObject* parent)
    : QObject(parent)
    , m_serverUrl(serverUrl)
    , m_protocol(protocol)
    , m_requestHeaders(requestHeaders)
{
    connect(&m_checkTimer, &QTimer::timeout, this, &KWebsocketClient::on_heartbeatCheckTimeout);
    connect(&m_retryTimer, &QTimer::timeout, this, &KWebsocketClient::retryTimeout);
}

KWebsocketClient::~KWebsocketClient()
{
    if (m_dnsLookup)
        QHostInfo::abortHostLookup(m_dnsLookup);
    tearDown();
}

void KWebsocketClient::send(const QByteArray& data, bool binary)
{
    if (m_websocket)
        m_websocket->send(data, binary);
}

void KWebsocketClient::listen()
{
    if (m_state == Connected)
        return;
    if (!m_websocket)
        createWebsocket();
    m_websocket->setProxy(m_proxy);
    m_websocket->setIPv4Only(m_isIPv4Only);
    m_websocket->connectToServer(m_serverUrl);
    m_retryTimer.start(m_retryInterval);
}

void KWebsocketClient::createWebsocket()
{
    const bool isSecure = m_serverUrl.scheme() == "wss" || m_serverUrl.scheme() == "https";
    m_websocket = new KWebsocket(nullptr, m_protocol, isSecure);
    m_websocket->setMainThreadId(QThread::currentThreadId());
    m_websocket->setExternRequestHeader(m_requestHeaders);
    connect(m_websocket, &KWebsocket::signal_error, this, &KWebsocketClient::signal_error);
    connect(m_websocket, &KWebsocket::signal_messageReceived, this,
            &KWebsocketClient::signal_messageReceived);
    connect(m_websocket, &KWebsocket::signal_ping, this, &KWebsocketClient::signal_ping);
    m_thread = new KWebsocketThread(this, m_websocket);
    // Uses the thread as the context, so that signals of an earlier connection are dropped with its thread.
    connect(m_websocket, &KWebsocket::signal_connected, m_thread, [this] { on_connected(); });
    connect(m_websocket, &KWebsocket::signal_disconnected, m_thread, [this] { on_disconnected(); });
    connect(m_websocket, &KWebsocket::signal_heartbeat, m_thread, [this] { on_heartbeat(); });
}

void KWebsocketClient::tearDown()
{
    if (!m_websocket)
        return;
    m_websocket->readyToDisconnected();
    delete m_thread;
    m_thread = nullptr;
    delete m_websocket;
    m_websocket = nullptr;
}

void KWebsocketClient::retryTimeout()
{
    if (!m_websocket || m_state == Connected)
        return;
    tearDown();
    // Some networks announce IPv6 and don't carry it.
    m_isIPv4Only = !m_isIPv4Only;
    QTimer::singleShot(0, this, &KWebsocketClient::listen);
}

void KWebsocketClient::on_connected()
{
    if (!m_websocket)
        return;
    m_retryTimer.stop();
    m_hasConnectedOnce = true;
    m_lastHeartbeat = QDateTime::currentDateTimeUtc();
    if (!m_checkTimer.isActive())
        m_checkTimer.start(m_longestSilence / ChecksPerSilence);
    m_state = Connected;
    QMap<QString, QString> headers;
    m_websocket->getResponseHeader(headers);
    Q_EMIT signal_connected(headers);
}

void KWebsocketClient::on_disconnected()
{
    m_isIPv4Only = false;
    const State before = m_state;
    if (before == Connected)
        tearDown();
    m_state = WaitingToReconnect;
    m_retryTimer.stop();
    QTimer::singleShot(m_retryInterval, this, &KWebsocketClient::listen);
    // A failed attempt to reconnect isn't reported again.
    if (before != WaitingToReconnect)
        Q_EMIT signal_disconnected();
}

void KWebsocketClient::on_heartbeat()
{
    m_lastHeartbeat = QDateTime::currentDateTimeUtc();
}

void KWebsocketClient::on_heartbeatCheckTimeout()
{
    if (m_state != Connected) {
        m_checkTimer.stop();
        return;
    }
    const QDateTime now = QDateTime::currentDateTimeUtc();
    if (qAbs(m_lastHeartbeat.msecsTo(now)) <= m_longestSilence)
        return;
    m_lastHeartbeat = now;
    if (m_websocket && m_hasConnectedOnce)
        m_websocket->pong(QByteArray());
    QString host = m_probeUrl.host();
    if (host.isEmpty() && m_websocket && !m_websocket->isProxied())
        host = m_serverUrl.host();
    if (!m_dnsLookup && !host.isEmpty())
        m_dnsLookup = QHostInfo::lookupHost(host, this, &KWebsocketClient::on_dnsLookupFinished);
}

void KWebsocketClient::on_dnsLookupFinished(const QHostInfo& host)
{
    m_dnsLookup = 0;
    // Doesn't wait until the socket is closed, because it would first send its data.
    if (m_state == Connected && m_websocket && host.addresses().isEmpty())
        on_disconnected();
}

#include "moc_KWebsocketClient.cpp"
