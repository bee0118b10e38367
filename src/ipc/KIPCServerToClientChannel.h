#pragma once

#include "platform/Export.h"

#include <thrift/async/TAsyncChannel.h>

#include <QObject>

#include <memory>

class KIPCServerConnection;

// Lets a server call one of its clients. Pass it to a Thrift client of the "cob" style. Create it on the
// thread of the connection or the server, which then gets the responses. Deleting it drops pending calls.
class CORVANE_EXPORT KIPCServerToClientChannel : public QObject, public apache::thrift::async::TAsyncChannel
{
    Q_OBJECT

public:
    using Buffer = apache::thrift::transport::TMemoryBuffer;

    // Doesn't take ownership of `connection`, which may be deleted earlier.
    explicit KIPCServerToClientChannel(KIPCServerConnection* connection);
    ~KIPCServerToClientChannel() override;

    bool good() const override;
    bool error() const override { return !good(); }
    bool timedOut() const override { return false; }

    // Sends a message without a response. The callback never runs.
    void sendMessage(const VoidCallback& callback, Buffer* message) override;
    void recvMessage(const VoidCallback&, Buffer*) override {}
    // Sends a call. If the client has disconnected, the callback runs immediately, with an empty buffer.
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
