#pragma once

#include "net/sockets/KWebsocket.h"

#include <QDateTime>
#include <QNetworkProxy>
#include <QTimer>
#include <QUrl>

class KWebsocketThread;
class QHostInfo;

// Keeps a connection to a server open, on its own thread. Reconnects if the connection breaks or can't be
// opened, and closes it if the server is silent and its name can no longer be resolved.
class CORVANE_EXPORT KWebsocketClient : public QObject
{
    Q_OBJECT

public:
    static constexpr int UsualRetryInterval = 5000;
    static constexpr int UsualLongestSilence = 30000;

    // Uses TLS for "wss" and "https" addresses.
    explicit KWebsocketClient(const QUrl& serverUrl, const QString& protocol = QString(),
                              const QMap<QString, QString>& requestHeaders = {}, QObject* parent = nullptr);
    ~KWebsocketClient() override;

    void setProxy(const QNetworkProxy& proxy) { m_proxy = proxy; }
    // Sets the timeout of an attempt to connect, and the time before the next one.
    void setRetryInterval(int milliseconds) { m_retryInterval = milliseconds; }
    // Sets how long the server may be silent before the connection is checked, in milliseconds.
    void setLongestSilence(int milliseconds) { m_longestSilence = milliseconds; }
    // Sets the address whose host name is looked up to check the network. By default, it is the server's, or
    // none if the connection goes through a proxy, because the computer may be unable to resolve outside
    // names.
    void setProbeUrl(const QUrl& url) { m_probeUrl = url; }
    // Sends a message. Drops it if there is no connection, so wait for signal_connected().
    void send(const QByteArray& data, bool binary);

public Q_SLOTS:
    void listen();
    void retryTimeout();

Q_SIGNALS:
    void signal_connected(QMap<QString, QString> responseHeaders);
    void signal_disconnected();
    void signal_messageReceived(QByteArray data, bool binary);
    void signal_ping(QByteArray payload);
    void signal_error(WebsocketError error);

protected Q_SLOTS:
    void on_connected();
    void on_disconnected();
    void on_heartbeat();
    void on_heartbeatCheckTimeout();
    void on_dnsLookupFinished(const QHostInfo& host);

private:
    enum State { NeverConnected, WaitingToReconnect, Connected };

    void createWebsocket();
    void tearDown();

    KWebsocket* m_websocket = nullptr;
    KWebsocketThread* m_thread = nullptr;
    QDateTime m_lastHeartbeat;
    QTimer m_checkTimer;
    QTimer m_retryTimer;
    State m_state = NeverConnected;
    int m_retryInterval = UsualRetryInterval;
    int m_longestSilence = UsualLongestSilence;
    QUrl m_probeUrl;
    const QUrl m_serverUrl;
    const QString m_protocol;
    const QMap<QString, QString> m_requestHeaders;
    bool m_hasConnectedOnce = false;
    int m_dnsLookup = 0;
    bool m_isIPv4Only = false;
    QNetworkProxy m_proxy;
};
