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

// Answers other processes of the same user, which connect with KIPCClientChannel by the server's name. A
// program derives its own server from it, whose createConnection says who answers the calls. It has a
// connection, and a thread, for each of up to 129 clients. Connections come and go on the thread that made
// the server, which needs an event loop.
class CORVANE_EXPORT KLocalServer : public QObject
{
    Q_OBJECT

public:
    explicit KLocalServer(const QString& pipeName, QObject* parent = nullptr);
    // Waits for the connections' threads.
    ~KLocalServer() override;

    bool isListening() const;
    // What a Thrift client sends through it goes to all clients. It may outlive the server.
    std::shared_ptr<apache::thrift::async::TAsyncChannel> channel();

public Q_SLOTS:
    // Without a name, under the last one. While another server has that name, this one doesn't listen.
    void serve(const QString& pipeName = QString());
    void stop();
    // Tells every client; none of them answers.
    void broadcast(std::shared_ptr<apache::thrift::transport::TMemoryBuffer> message);

Q_SIGNALS:
    // For derived servers.
    void error(const QString& text);

protected:
    virtual void incomingConnection(quintptr pipe);
    // Normally a KIPCServerConnection with the server's processor. Without one, the client is turned away.
    virtual std::shared_ptr<KIPCServerConnection> createConnection(quintptr pipe) = 0;

private:
    void onConnectionFinished();

    class _QLocalServer;
    const std::unique_ptr<_QLocalServer> d;
};
