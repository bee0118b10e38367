#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace apache::thrift {
namespace async {
class TAsyncProtocolProcessor;
}
namespace transport {
class TMemoryBuffer;
}
} // namespace apache::thrift

// A server's connection to one client, on a thread of its own: there the client's calls reach the processor.
// The processor may answer at once or later, from any thread, also when the connection has gone.
class CORVANE_EXPORT KIPCServerConnection : public QObject
{
    Q_OBJECT

public:
    using Buffer = std::shared_ptr<apache::thrift::transport::TMemoryBuffer>;

    // Takes the pipe that a server has accepted.
    KIPCServerConnection(const std::shared_ptr<apache::thrift::async::TAsyncProtocolProcessor>& processor,
                         quintptr pipe);
    // Waits until the connection's thread has done what it is about.
    ~KIPCServerConnection() override;

    bool good() const;
    bool error() const { return !good(); }
    // For calls to the client: an id that no other has.
    quint32 nextCallId();

public Q_SLOTS:
    // Those that work with the pipe are for the connection's thread: invoke them.
    void initialize();
    void terminate();
    // An answer to the call of that id, or with id 0 something that the client is told.
    void sendMessage(std::shared_ptr<apache::thrift::transport::TMemoryBuffer> message, quint32 id);
    void sendBuffer(const QByteArray& frame, quint32 id);
    quintptr getSocketDescriptor() const;

Q_SIGNALS:
    void connectionFinished();
    // The client's answer to the server's call of that id.
    void receivedBuffer(const QByteArray& payload, quint32 id);

private:
    struct KIPCServerConnectionPrivate;
    std::unique_ptr<KIPCServerConnectionPrivate> d;
};
