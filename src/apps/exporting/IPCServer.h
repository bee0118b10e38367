#pragma once

#include "apps/exporting/IPCMessage.h"

#include <QLocalServer>
#include <QPointer>

class QLocalSocket;

// Takes one connection from a process of this user, and hands on what comes through it.
class IPCServer : public QObject
{
    Q_OBJECT

public:
    explicit IPCServer(QObject* parent);
    ~IPCServer() override;

    // The name is that of a pipe (platform::pipePath).
    bool listen(const QString& name);
    void close();
    // Dropped as long as nobody is there.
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
