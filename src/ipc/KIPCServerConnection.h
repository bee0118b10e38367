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

// A server's connection to one client. It has its own thread, on which the processor gets the client's calls.
// The processor can respond immediately or later, on any thread, even after the connection has been closed.
class CORVANE_EXPORT KIPCServerConnection : public QObject
{
    Q_OBJECT

public:
    using Buffer = std::shared_ptr<apache::thrift::transport::TMemoryBuffer>;

    // Takes ownership of the pipe that a server has accepted.
    KIPCServerConnection(const std::shared_ptr<apache::thrift::async::TAsyncProtocolProcessor>& processor,
                         quintptr pipe);
    // Waits for the connection's thread.
    ~KIPCServerConnection() override;

    bool good() const;
    bool error() const { return !good(); }
    // Returns a unique ID for a call to the client.
    quint32 nextCallId();

public Q_SLOTS: // Call with QMetaObject::invokeMethod(), because they run on the connection's thread
    void initialize();
    void terminate();
    // Sends the response to the call with that ID or, if `id` is 0, a notification.
    void sendMessage(std::shared_ptr<apache::thrift::transport::TMemoryBuffer> message, quint32 id);
    void sendBuffer(const QByteArray& frame, quint32 id);
    quintptr getSocketDescriptor() const;

Q_SIGNALS:
    void connectionFinished();
    // Emitted when the client has responded to the server's call with that ID.
    void receivedBuffer(const QByteArray& payload, quint32 id);

private:
    struct KIPCServerConnectionPrivate;
    std::unique_ptr<KIPCServerConnectionPrivate> d;
};
