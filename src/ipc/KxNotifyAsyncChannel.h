#pragma once

#include "platform/Export.h"

#include <thrift/async/TAsyncChannel.h>

#include <QPointer>

class KLocalServer;

// A channel that sends a Thrift client's messages to all clients of a server. There are no responses, and
// callbacks never run.
class CORVANE_EXPORT KxNotifyAsyncChannel : public apache::thrift::async::TAsyncChannel
{
public:
    using Buffer = apache::thrift::transport::TMemoryBuffer;

    // Doesn't take ownership of `server`, which may be deleted earlier.
    explicit KxNotifyAsyncChannel(KLocalServer* server);
    ~KxNotifyAsyncChannel() override;

    bool good() const override { return true; }
    bool error() const override { return false; }
    bool timedOut() const override { return false; }

    void sendMessage(const VoidCallback& callback, Buffer* message) override;
    void recvMessage(const VoidCallback&, Buffer*) override {}

private:
    const QPointer<KLocalServer> m_server;
};
