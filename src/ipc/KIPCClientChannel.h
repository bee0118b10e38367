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

// A client's connection to another process of the user, for Thrift clients of the "cob" style. The thread
// that calls connectToServer() needs an event loop and gets all notifications. Callbacks may close, reconnect
// or delete the channel. When a connection ends or can't be established, the callbacks of pending calls never
// run, so use a timer if you can't wait. The callbacks of later calls run during the call, and reading the
// response throws a std::exception, so catch it there.
//
// Keep the Thrift client until its calls are answered, because the responses are written into it:
//
//     // Members:
//     const std::shared_ptr<KIPCClientChannel> m_channel = std::make_shared<KIPCClientChannel>(m_handler);
//     SpellingCobClient m_spelling{m_channel, std::make_shared<TBinaryProtocolFactory>().get()};
//
//     m_channel->connectToServer(L"spelling");
//     m_spelling.countErrors([this](SpellingCobClient* client) {
//         try {
//             show(client->recv_countErrors());
//         } catch (const std::exception&) {
//             showFailure();
//         }
//     }, text);
//
// NeighbourPart.cpp of the gallery shows a whole client.
class CORVANE_EXPORT KIPCClientChannel : public IKxLocalSocketNotify,
                                         public apache::thrift::async::TAsyncChannel
{
public:
    using Buffer = apache::thrift::transport::TMemoryBuffer;

    // Doesn't take ownership of `handler`, which may be deleted earlier.
    explicit KIPCClientChannel(const std::shared_ptr<KChannelNotifyHandler>& handler);
    ~KIPCClientChannel() override;
    KIPCClientChannel(const KIPCClientChannel&) = delete;
    KIPCClientChannel& operator=(const KIPCClientChannel&) = delete;

    // Connects in the background and notifies the handler. Calls can be made immediately.
    void connectToServer(const std::wstring& pipeName, quint32 = 0);
    // Sets the processor that gets the server's calls and notifications, on the channel's thread.
    void
    setServiceProcessor(const std::shared_ptr<apache::thrift::async::TAsyncProtocolProcessor>& processor);

    LocalSocketState state() const;
    bool good() const override;
    bool error() const override;
    bool timedOut() const override { return false; }

    // Sends a message without a response. The callback only runs if it can't be sent.
    void sendMessage(const VoidCallback& callback, Buffer* message) override;
    void recvMessage(const VoidCallback&, Buffer*) override {}
    // Sends a call. If it can't be sent, the callback runs immediately, with an empty buffer.
    void sendAndRecvMessage(const VoidCallback& callback, Buffer* call, Buffer* answer) override;

protected:
    // Asks the server to close the connection.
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
