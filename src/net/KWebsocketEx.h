#pragma once

#include "platform/Export.h"

#include <QObject>

class KWebsocket;

// A WebSocket as pages know it: opened, spoken to and closed by text.
class CORVANE_EXPORT KWebsocketEx : public QObject
{
    Q_OBJECT

public:
    // Both make an empty one without a parent.
    explicit KWebsocketEx(QObject* parent = nullptr);
    explicit KWebsocketEx(const KWebsocket& websocket);
    ~KWebsocketEx() override;

    // Closes the connection that is open.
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
    // A connection that was replaced may still have something to say.
    bool isCurrent() const;

    KWebsocket* m_websocket = nullptr;
};
