#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class KIPCServerConnection;

namespace apache::thrift {
namespace async {
class TAsyncChannel;
}
namespace transport {
class TMemoryBuffer;
}
} // namespace apache::thrift

// A server for other processes of the same user, which connect by its name with KIPCClientChannel. Derive
// from it and override createConnection(). It has a connection with its own thread for each of up to 129
// clients. Create it on a thread with an event loop, on which connections are accepted and closed.
class CORVANE_EXPORT KLocalServer : public QObject
{
    Q_OBJECT

public:
    explicit KLocalServer(const QString& pipeName, QObject* parent = nullptr);
    // Waits for the threads of all connections.
    ~KLocalServer() override;

    bool isListening() const;
    // Returns a channel whose messages are sent to all clients. It can exist longer than the server.
    std::shared_ptr<apache::thrift::async::TAsyncChannel> channel();

public Q_SLOTS:
    // Starts listening, by default under the previous name. Does nothing if another server has that name.
    void serve(const QString& pipeName = QString());
    void stop();
    // Sends a message without a response to all clients.
    void broadcast(std::shared_ptr<apache::thrift::transport::TMemoryBuffer> message);

Q_SIGNALS:
    // Emitted by derived servers only.
    void error(const QString& text);

protected:
    virtual void incomingConnection(quintptr pipe);
    // Returns a connection for a new client, usually a KIPCServerConnection with the server's processor.
    // Return null to reject the client.
    virtual std::shared_ptr<KIPCServerConnection> createConnection(quintptr pipe) = 0;

private:
    void onConnectionFinished();

    class _QLocalServer;
    const std::unique_ptr<_QLocalServer> d;
};
