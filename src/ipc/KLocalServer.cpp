/*
 * Accepts clients on a named pipe and keeps a connection for each until it ends. serve() claims
 * the name and listens. For each client, incomingConnection() checks the pipe, has
 * createConnection() make the connection and posts initialize() to the connection's thread. The
 * connection later reports its end by a queued signal, and the server drops its reference. The
 * list of connections has no lock, so use the server only on its own thread.
 */
#include "ipc/KLocalServer.h"

#include "ipc/KIPCServerConnection.h"
#include "ipc/KIPCServerConnectionHolder.h"
#include "ipc/KxNotifyAsyncChannel.h"
#include "platform/LocalPipe.h"
#include "platform/UseLock.h"
#include "runtime/KxLoggerLite.h"

#include <thrift/transport/TBufferTransports.h>

#include <QLocalServer>

#include <algorithm>
#include <utility>
#include <vector>

using apache::thrift::transport::TMemoryBuffer;

// Otherwise, each of the names below would become a separate type.
Q_DECLARE_METATYPE(std::shared_ptr<apache::thrift::transport::TMemoryBuffer>)

namespace {

constexpr char LogTag[] = "Thrift IPC";
constexpr std::size_t UsualConnections = 128;
constexpr int WaitingClients = 3;

} // namespace

KIPCServerConnectionHolder::~KIPCServerConnectionHolder() = default;

class KLocalServer::_QLocalServer : public QLocalServer
{
public:
    explicit _QLocalServer(KLocalServer* q)
        : m_server(q)
    {}

    bool listenAlone()
    {
        const QString path = platform::pipePath(m_serverName);
        // The order matters: only the owner of the lock may remove an existing pipe, which could
        // otherwise belong to a running server. If a step fails, the later ones are skipped and
        // the name becomes available again.
        if (!path.isEmpty() && m_name.claim(path) && removeServer(path) && listen(path))
            return true;
        m_name.release();
        return false;
    }

    QString m_serverName;
    // The lock of the server with this name. Its owner can remove the pipe of a server that has crashed.
    platform::UseLock m_name;
    // Other code may share these connections, so removing one here doesn't always delete it.
    std::vector<std::shared_ptr<KIPCServerConnection>> m_connections;

protected:
    // Replaces the base class's handling, which would wrap the pipe in a QLocalSocket and queue it
    // as pending.
    void incomingConnection(quintptr pipe) override { m_server->incomingConnection(pipe); }

private:
    KLocalServer* const m_server;
};

KLocalServer::KLocalServer(const QString& pipeName, QObject* parent)
    : QObject(parent)
    , d(std::make_unique<_QLocalServer>(this))
{
    // For programs that call the slots by name.
    qRegisterMetaType<std::shared_ptr<TMemoryBuffer>>("std::shared_ptr<TMemoryBuffer>");
    qRegisterMetaType<std::shared_ptr<TMemoryBuffer>>(
        "std::shared_ptr<apache::thrift::transport::TMemoryBuffer>");
    d->m_serverName = pipeName;
    d->m_connections.reserve(UsualConnections);
    d->setMaxPendingConnections(WaitingClients);
}

KLocalServer::~KLocalServer()
{
    // Closed first, so that no client is added while the connections are being deleted.
    d->close();
    std::exchange(d->m_connections, {}).clear(); // may run posted calls of this server
    KxLoggerLite::writeInfo(LogTag, "KLocalServer is destroyed");
}

bool KLocalServer::isListening() const
{
    return d->isListening();
}

std::shared_ptr<apache::thrift::async::TAsyncChannel> KLocalServer::channel()
{
    return std::make_shared<KxNotifyAsyncChannel>(this);
}

void KLocalServer::serve(const QString& pipeName)
{
    if (!pipeName.isEmpty())
        d->m_serverName = pipeName;
    if (!d->isListening() && d->listenAlone())
        KxLoggerLite::writeInfo(LogTag, "Start KLocalServer");
    else
        KxLoggerLite::writeError(LogTag, "KLocalServer can't listen");
}

void KLocalServer::stop()
{
    KxLoggerLite::writeInfo(LogTag, "KLocalServer is going to stop");
    d->close();
    d->m_name.release();
    // Empties the member before the connections are deleted. Their destructors process events
    // while waiting, and calls that run then find an empty list instead of one that is being
    // cleared.
    std::exchange(d->m_connections, {}).clear();
    KxLoggerLite::writeInfo(LogTag, "KLocalServer stops");
}

void KLocalServer::incomingConnection(quintptr pipe)
{
    // With 128 connections, one more client is still accepted, which makes 129. The next one is
    // rejected. Until a connection has been created, nothing else owns the pipe, so each rejection
    // closes it here.
    if (d->m_connections.size() > UsualConnections) {
        KxLoggerLite::writeInfo(LogTag, "KLocalServer has many connections, reject new socket");
        platform::closePipe(int(pipe));
        return;
    }
    if (!platform::isOwnPipe(int(pipe))) {
        KxLoggerLite::writeError(LogTag, "KLocalServer: the client belongs to another user");
        platform::closePipe(int(pipe));
        return;
    }
    const std::shared_ptr<KIPCServerConnection> connection = createConnection(pipe);
    if (!connection) {
        platform::closePipe(int(pipe));
        return;
    }
    d->m_connections.push_back(connection);
    // Connected before initialize() is posted, so that an early end isn't missed. The signal comes
    // from the connection's thread, and queuing it makes the server's thread change the list.
    connect(connection.get(), &KIPCServerConnection::connectionFinished, this,
            &KLocalServer::onConnectionFinished, Qt::QueuedConnection);
    QMetaObject::invokeMethod(connection.get(), &KIPCServerConnection::initialize, Qt::QueuedConnection);
    KxLoggerLite::writeInfo(LogTag,
                            QString("KLocalServer: New connection %1").arg(quintptr(connection.get())));
}

void KLocalServer::onConnectionFinished()
{
    const auto* const finished = qobject_cast<KIPCServerConnection*>(sender());
    const auto found = std::find_if(d->m_connections.begin(), d->m_connections.end(),
                                    [finished](const auto& each) { return each.get() == finished; });
    // A connection can report its end repeatedly, or after stop() has emptied the list. Then there
    // is nothing left to remove.
    if (!finished || found == d->m_connections.end())
        return;
    KxLoggerLite::writeInfo(LogTag, "KLocalServer: Connection finished");
    // Keeps the connection until the end of this method. If this is the last reference, its
    // destructor may process events that change the list, so erase() must be done by then.
    const std::shared_ptr<KIPCServerConnection> last = std::move(*found);
    d->m_connections.erase(found);
    KxLoggerLite::writeInfo(LogTag,
                            QString("KLocalServer: %1 active Connections").arg(d->m_connections.size()));
}

void KLocalServer::broadcast(std::shared_ptr<TMemoryBuffer> message)
{
    KxLoggerLite::writeInfo(LogTag, "KLocalServer::broadcast");
    for (const std::shared_ptr<KIPCServerConnection>& each : d->m_connections) {
        // All connections share one buffer and read it later on their own threads, so the caller
        // must not change it afterwards. The plain pointer suffices, because Qt discards posted
        // calls when their receiver is deleted.
        const auto tell = [connection = each.get(), message] { connection->sendMessage(message, 0); };
        QMetaObject::invokeMethod(each.get(), tell, Qt::QueuedConnection);
    }
}

#include "moc_KLocalServer.cpp"
