/*
 * Carries Thrift calls and messages over a local socket as frames, and matches the responses to
 * the calls by ID. An outgoing call is registered in the pending calls and then sent; incoming
 * bytes go through the frame reader to handle(), which completes a pending call or passes the
 * frame to the service processor. Callbacks and handlers may close, reconnect or delete the
 * channel while its own code is running. Such code therefore holds a weak pointer to the
 * connection object, and touches the members afterwards only if that hasn't expired.
 */
#include "ipc/KIPCClientChannel.h"

#include "ipc/KChannelNotifyHandler.h"
#include "ipc/KIPCFrame.h"
#include "ipc/KIPCPendingCalls.h"
#include "ipc/KLocalSocket.h"
#include "ipc/LogPieces.h"
#include "runtime/KxLoggerLite.h"

#include <thrift/async/TAsyncProtocolProcessor.h>
#include <thrift/transport/TBufferTransports.h>

#include <utility>

using apache::thrift::async::TAsyncProtocolProcessor;
using apache::thrift::transport::TMemoryBuffer;

namespace {

template<typename... Pieces>
void log(const Pieces&... pieces)
{
    KxLoggerLite::writeInfo(L"KIPCClientChannel", logPieces(pieces...));
}

// Sends the message and empties it, even if sending fails.
bool send(KLocalSocket* socket, quint32 type, quint32 seqId, TMemoryBuffer& message)
{
    // If the message was larger, the server would close the connection.
    const bool isAllowed = message.available_read() <= KIPCFrame::LargestToServer - sizeof(KIPCFrameHeader);
    // The socket is null until the first connectToServer().
    const bool isSent = socket && isAllowed && writeFrame(*socket, type, seqId, 0, message);
    message.resetBuffer();
    if (!isSent)
        log(L"Fail on sendMessage");
    return isSent;
}

} // namespace

KChannelNotifyHandler::~KChannelNotifyHandler() = default;

struct KIPCClientChannel::KIPCClientChannelPrivate
{
    // A new object for each connection. Code that runs callbacks observes it to detect that the connection,
    // and maybe the channel, no longer exists.
    std::shared_ptr<void> connection = std::make_shared<char>();

    // Created by the first connectToServer() and then reused for later connections.
    std::unique_ptr<KLocalSocket> socket;
    // Also sent with messages that get no response, which don't advance it.
    quint32 lastSeqId = 0;
    // The ID of the call that sendMessage() is sending.
    quint32 callToSend = 0;
    std::weak_ptr<KChannelNotifyHandler> notifyHandler;
    std::shared_ptr<TAsyncProtocolProcessor> processor;
    KIPCPendingCalls calls;
    KIPCFrameReader reader;

    // Returns the pending calls. Their callbacks may own the channel, so deleting them can delete it.
    KIPCPendingCalls forgetConnection()
    {
        // Replacing the object expires the weak pointers of loops and answers that belong to the
        // old connection.
        connection = std::make_shared<char>();
        reader.clear();
        // The member is empty before a callback is destroyed. The caller decides when that
        // happens, and must not use the channel afterwards unless something else keeps it alive.
        return std::exchange(calls, {});
    }

    // Handles a frame. Returns false if the channel must be closed.
    bool handle(const KIPCFrame& frame)
    {
        const quint32 id = frame.header.m_seqId;
        const bool isCall = frame.header.m_type == KIPCFrameHeader::ReverseType;
        // Older servers also respond to messages without a response. These frames have the ID of the latest
        // call, or none.
        if (!isCall && frame.payloadSize == 0)
            return true;
        // Notifications have no ID and get no response.
        if (isCall || id == 0) {
            serve(frame, isCall);
            return true;
        }
        // A response must belong to a pending call. Otherwise the caller closes the connection.
        if (!calls.contains(id)) {
            log(L"!!onRecvData 7");
            return false;
        }
        // The callback may delete the channel, so no member is used after this.
        calls.complete(id, frame.payload, frame.payloadSize);
        return true;
    }

    void serve(const KIPCFrame& frame, bool isAnswerWanted)
    {
        // Copied, because the processor may be replaced while it is working.
        const std::shared_ptr<TAsyncProtocolProcessor> current = processor;
        if (!current) {
            log(L"Request is received but no serviceProcessor is set");
            return;
        }
        const auto output = std::make_shared<TMemoryBuffer>();
        // The processor may answer later, when the channel has reconnected or is gone. `asking` is
        // therefore checked before `this` is used. The answer repeats the type and ID of the
        // request, so that the server can match it.
        const auto answer = [this, isAnswerWanted, output, type = quint32(frame.header.m_type),
                             id = quint32(frame.header.m_seqId),
                             asking = std::weak_ptr<void>(connection)](bool) {
            if (isAnswerWanted && !asking.expired())
                send(socket.get(), type, id, *output);
        };
        // A large payload has its own buffer, which is shared without copying. A small one lies in
        // the reader's memory, which changes with the next data, so it is copied.
        std::shared_ptr<TMemoryBuffer> input = frame.buffer;
        if (!input) {
            input = std::make_shared<TMemoryBuffer>(frame.payloadSize);
            load(*input, frame.payload, frame.payloadSize);
        }
        current->process(answer, input, output);
    }
};

KIPCClientChannel::KIPCClientChannel(const std::shared_ptr<KChannelNotifyHandler>& handler)
    : d(std::make_unique<KIPCClientChannelPrivate>())
{
    d->notifyHandler = handler;
}

KIPCClientChannel::~KIPCClientChannel()
{
    // The program may end now, and its last messages need no response.
    if (good())
        d->socket->waitForBytesWritten(KIPCFrame::LongestWaitAtEnd);
    // Deletes the calls that are still pending without running their callbacks.
    close();
}

void KIPCClientChannel::connectToServer(const std::wstring& pipeName, quint32)
{
    log(L"connectToServer");
    if (pipeName.empty())
        return;
    // An attempt that is still in progress counts too, so a repeated call doesn't interrupt it.
    if (good()) {
        log(L"KCloudChannel::connectToServer");
        return;
    }
    // Keeps the old connection's calls until the end of this method, because deleting them can
    // delete the channel.
    KIPCPendingCalls left;
    if (d->socket) {
        log(L"Server is to close");
        left = close();
    } else {
        d->socket = std::make_unique<KLocalSocket>(this);
    }
    d->socket->init();
    d->socket->connectToServer(pipeName.c_str(), IKxLocalSocket::ReadWrite);
    // The attempt may have failed already, and then there is nothing to read.
    if (state() != LocalSocketState::Unconnected)
        d->socket->startReading();
    else
        log(L"Server is not connected");
}

void KIPCClientChannel::setServiceProcessor(const std::shared_ptr<TAsyncProtocolProcessor>& processor)
{
    d->processor = processor;
}

LocalSocketState KIPCClientChannel::state() const
{
    return d->socket ? d->socket->state() : LocalSocketState::Unconnected;
}

bool KIPCClientChannel::good() const
{
    // Calls are accepted while the connection is still being established.
    return state() == LocalSocketState::Connected || state() == LocalSocketState::Connecting;
}

bool KIPCClientChannel::error() const
{
    return state() == LocalSocketState::Unconnected || state() == LocalSocketState::Closing;
}

void KIPCClientChannel::sendAndRecvMessage(const VoidCallback& callback, Buffer* call, Buffer* answer)
{
    if (!good()) {
        log(L"On sendAndRecvMessage");
        // The client will read its response from `answer`. Emptying it makes that fail instead of
        // returning an earlier response.
        call->resetBuffer();
        answer->resetBuffer();
        const VoidCallback copy = callback; // it may delete the original
        copy();
        return;
    }
    d->lastSeqId = callIdAfter(d->lastSeqId);
    // Must come before sending, because sendMessage() completes the registered call if sending
    // fails.
    d->calls.add(d->lastSeqId, callback, answer);
    // Tells sendMessage() that this message is a call. Both get there through the same method.
    d->callToSend = d->lastSeqId;
    sendMessage(callback, call);
}

void KIPCClientChannel::sendMessage(const VoidCallback& callback, Buffer* message)
{
    // Reset at once, so that a message sent later, even from a callback, isn't taken for this
    // call.
    const quint32 call = std::exchange(d->callToSend, 0);
    if (send(d->socket.get(), KIPCFrameHeader::ForwardType, d->lastSeqId, *message))
        return;
    if (call != 0) {
        // Empties the buffer, which may contain an earlier response.
        d->calls.complete(call, "", 0);
    } else if (const VoidCallback copy = callback) { // it may delete the original
        copy();
    }
}

void KIPCClientChannel::onRecvData(const char* data, quint32 size)
{
    d->reader.append(data, size);
    // A local copy, because handling a frame can delete `d`. The loop ends when the connection has
    // changed, even if a new one exists.
    const std::weak_ptr<void> connection = d->connection;
    while (!connection.expired()) {
        KIPCFrame frame;
        switch (d->reader.next(frame)) {
        case KIPCFrameReader::NeedsMore:
            // Lets the socket write the rest of a large payload directly into its buffer. The
            // place is empty if no such payload is being received.
            d->socket->receiveInto(d->reader.place());
            return;
        // Without the magic number, the start of the next frame can't be found.
        case KIPCFrameReader::WrongMagic:
            log(L"!!onRecvData 2", frame.header.magicText().toStdWString());
            close();
            return;
        case KIPCFrameReader::BadLength:
            log(L"!!onRecvData 3");
            close();
            return;
        case KIPCFrameReader::Complete:
            try {
                // After close(), the weak pointer has expired and the loop ends. An exception only
                // abandons this frame, and the loop goes on with the next one if the connection
                // still exists.
                if (!d->handle(frame))
                    close();
            } catch (const std::exception& exception) {
                log(L"!!onRecvData exception", exception.what());
            }
        }
    }
}

// Callers that ignore the result delete the pending calls at once, and with them possibly the
// channel. They must not use members after that.
KIPCPendingCalls KIPCClientChannel::close()
{
    KIPCPendingCalls left = d->forgetConnection();
    if (d->socket) {
        log(L"KCloudChannel::close disconnectFromServer and term");
        d->socket->disconnectFromServer();
        d->socket->term();
    }
    return left;
}

void KIPCClientChannel::sayGoodBye()
{
    if (!good())
        return;
    TMemoryBuffer goodbye;
    // Sent without the terminating null character.
    goodbye.write(reinterpret_cast<const uchar*>(KIPCFrame::Goodbye), sizeof(KIPCFrame::Goodbye) - 1);
    if (!writeFrame(*d->socket, KIPCFrameHeader::ForwardType, 0, 0, goodbye))
        log(L"Fail on sayGoodBye");
}

void KIPCClientChannel::onConnected()
{
    log(L"onConnected");
    // The locked pointer keeps the handler alive during its call.
    if (const auto handler = d->notifyHandler.lock()) {
        log(L"onConnected notify");
        handler->onConnected();
    }
}

void KIPCClientChannel::onDisconnected()
{
    log(L"onDisconnected");
    // Done before the handler runs, so that it can reconnect at once without losing the new
    // connection's calls. The old calls are deleted last, when no member is needed any more.
    const KIPCPendingCalls left = d->forgetConnection();
    if (const auto handler = d->notifyHandler.lock()) {
        log(L"onDisConnected notify");
        handler->onDisconnected();
    }
}

void KIPCClientChannel::onError(LocalSocketError error)
{
    const std::weak_ptr<void> connection = d->connection;
    if (const auto handler = d->notifyHandler.lock()) {
        log(L"onError notify");
        handler->onError(error);
    }
    // If the handler has closed, replaced or deleted the connection, the error no longer concerns
    // the current one, and close() must not be called.
    const bool isLost = connection.expired();
    if (error == LocalSocketError::ServerNotFoundError) {
        log(L"onError ServerNotFoundError");
        if (!isLost)
            close();
        return;
    }
    if (!isLost && endsConnection(error))
        close();
    log(L"onError:", int(error));
}

void KIPCClientChannel::onStateChanged(LocalSocketState state)
{
    log(L"onStateChanged", int(state));
}
