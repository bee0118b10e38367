#pragma once

#include "ipc/IKxLocalSocketNotify.h"
#include "platform/Export.h"

#include <thrift/async/TAsyncChannel.h>

#include <memory>
#include <string>

class KChannelNotifyHandler;
class KIPCPendingCalls;

namespace apache::thrift::async {
class TAsyncProtocolProcessor;
}

// A client's connection to another process of the user, for Thrift clients of the "cob" style. Everything
// happens on the thread that calls connectToServer, which needs an event loop. Callbacks may close, reconnect
// or destroy the channel. When a connection ends, calls without an answer never hear of it: who can't wait
// forever keeps a timer.
//
//     const auto channel = std::make_shared<KIPCClientChannel>(handler);
//     channel->connectToServer(L"spelling", 0);
//     SpellingCobClient spelling(channel, std::make_shared<TBinaryProtocolFactory>().get());
class CORVANE_EXPORT KIPCClientChannel : public IKxLocalSocketNotify,
                                         public apache::thrift::async::TAsyncChannel
{
public:
    using Buffer = apache::thrift::transport::TMemoryBuffer;

    // The handler stays the caller's and may go earlier.
    explicit KIPCClientChannel(const std::shared_ptr<KChannelNotifyHandler>& handler);
    ~KIPCClientChannel() override;
    KIPCClientChannel(const KIPCClientChannel&) = delete;
    KIPCClientChannel& operator=(const KIPCClientChannel&) = delete;

    // The outcome comes to the handler. Calls may be made at once.
    void connectToServer(const std::wstring& pipeName, quint32 = 0);
    // Answers the server's calls, on the channel's thread, and hears what it tells everybody.
    void
    setServiceProcessor(const std::shared_ptr<apache::thrift::async::TAsyncProtocolProcessor>& processor);

    LocalSocketState state() const;
    bool good() const override;
    bool error() const override;
    bool timedOut() const override { return false; }

    // For a message without an answer. The callback runs only when it can't be sent.
    void sendMessage(const VoidCallback& callback, Buffer* message) override;
    void recvMessage(const VoidCallback&, Buffer*) override {}
    // When the call can't be sent, the callback runs at once and finds no answer.
    void sendAndRecvMessage(const VoidCallback& callback, Buffer* call, Buffer* answer) override;

protected:
    // Asks the server to end the connection.
    void sayGoodBye();

private:
    KIPCPendingCalls close();

    void onConnected() override;
    void onDisconnected() override;
    void onError(LocalSocketError error) override;
    void onStateChanged(LocalSocketState state) override;
    void onRecvData(const char* data, quint32 size) override;

    struct KIPCClientChannelPrivate;
    const std::unique_ptr<KIPCClientChannelPrivate> d;
};
