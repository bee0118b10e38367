#pragma once

#include "apps/exporting/IPCMessage.h"

#include <QLocalServer>
#include <QPointer>

class QLocalSocket;

// Accepts one connection from another process of this user, and passes its messages on.
class IPCServer : public QObject
{
    Q_OBJECT

public:
    explicit IPCServer(QObject* parent);
    ~IPCServer() override;

    // Starts to listen. `name` is a pipe's name, see platform::pipePath().
    bool listen(const QString& name);
    void close();
    // Sends a message, or drops it if there is no connection.
    void send(const IPCMessage& message);

Q_SIGNALS:
    void recvMsg(const QString& text);
    void connected();
    void disconnected();

private:
    void onNewConnection();
    void onReadyRead();

    QLocalServer m_server;
    QPointer<QLocalSocket> m_socket;
    IPCMessageReader m_reader;
};
