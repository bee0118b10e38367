#pragma once

#include "platform/Export.h"

#include <QObject>

class KWebsocket;

// A WebSocket with the functions that web pages expect.
class CORVANE_EXPORT KWebsocketEx : public QObject
{
    Q_OBJECT

public:
    // Creates a closed WebSocket. `parent` isn't used.
    explicit KWebsocketEx(QObject* parent = nullptr);
    // Creates a closed WebSocket. `websocket` isn't used.
    explicit KWebsocketEx(const KWebsocket& websocket);
    ~KWebsocketEx() override;

    // Opens a connection. Closes the current one.
    Q_INVOKABLE void open(const QString& url);
    Q_INVOKABLE void close();
    Q_INVOKABLE void send(const QString& text);

Q_SIGNALS:
    void onopen(QString text);
    void onclose(QString text);
    void onmessage(QString text);
    void onerror(QString text);

private Q_SLOTS:
    void on_connected();
    void on_disconnected();
    void on_error(int error);
    void on_messageReceived(const QByteArray& data, bool binary);

private:
    // Returns whether the sender is the current connection. A replaced one may still emit signals.
    bool isCurrent() const;

    KWebsocket* m_websocket = nullptr;
};
