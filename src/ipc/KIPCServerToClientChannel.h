#pragma once

#include "platform/Export.h"

#include <thrift/async/TAsyncChannel.h>

#include <QObject>

#include <memory>

class KIPCServerConnection;

// A server's way to call one of its clients: give it to a Thrift client of the "cob" style. It lives on the
// thread that makes it, the connection's or the server's, and hears the answers there. Calls whose answers
// never come are dropped with it.
class CORVANE_EXPORT KIPCServerToClientChannel : public QObject, public apache::thrift::async::TAsyncChannel
{
    Q_OBJECT

public:
    using Buffer = apache::thrift::transport::TMemoryBuffer;

    // The connection may go earlier.
    explicit KIPCServerToClientChannel(KIPCServerConnection* connection);
    ~KIPCServerToClientChannel() override;

    bool good() const override;
    bool error() const override { return !good(); }
    bool timedOut() const override { return false; }

    // For a message without an answer. The callback never runs.
    void sendMessage(const VoidCallback& callback, Buffer* message) override;
    void recvMessage(const VoidCallback&, Buffer*) override {}
    // When the client has gone, the callback runs at once and finds no answer.
    void sendAndRecvMessage(const VoidCallback& callback, Buffer* call, Buffer* answer) override;

public Q_SLOTS:
    void onReceivedBuffer(const QByteArray& payload, quint32 id);

Q_SIGNALS:
    void connectionFinished();

private:
    void send(quint32 type, quint32 id, Buffer& message);

    struct KIPCServerToClientChannelPrivate;
    const std::unique_ptr<KIPCServerToClientChannelPrivate> d;
};
