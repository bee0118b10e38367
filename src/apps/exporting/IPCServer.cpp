#include "apps/exporting/IPCServer.h"

#include "platform/LocalPipe.h"

#include <QLocalSocket>

IPCServer::IPCServer(QObject* parent)
    : QObject(parent)
{
    connect(&m_server, &QLocalServer::newConnection, this, &IPCServer::onNewConnection);
}

// Disconnects the socket first, because it emits disconnected() while it is being deleted.
IPCServer::~IPCServer()
{
    if (m_socket)
        m_socket->disconnect(this);
}

bool IPCServer::listen(const QString& name)
{
    const QString path = platform::pipePath(name);
    m_server.setSocketOptions(QLocalServer::UserAccessOption);
    return !path.isEmpty() && m_server.listen(path);
}

void IPCServer::close()
{
    m_server.close();
}

void IPCServer::onNewConnection()
{
    while (QLocalSocket* const socket = m_server.nextPendingConnection()) {
        if (m_socket || !platform::isOwnPipe(int(socket->socketDescriptor()))) {
            delete socket;
            continue;
        }
        m_socket = socket;
        connect(socket, &QLocalSocket::readyRead, this, &IPCServer::onReadyRead);
        connect(socket, &QLocalSocket::disconnected, this, &IPCServer::disconnected);
        Q_EMIT connected();
    }
}

void IPCServer::onReadyRead()
{
    QStringList texts;
    const bool isSensible = m_reader.read(*m_socket, texts);
    const QPointer<IPCServer> guard(this);
    for (const QString& text : qAsConst(texts)) {
        Q_EMIT recvMsg(text);
        if (!guard)
            return;
    }
    if (!isSensible)
        m_socket->abort();
}

void IPCServer::send(const IPCMessage& message)
{
    if (!m_socket)
        return;
    message.writeTo(*m_socket);
    m_socket->flush();
}

#include "moc_IPCServer.cpp"
