/*
 * Sends a server's calls to a client over an existing connection and matches the responses to
 * them. Each call is stored under a new ID, then its frame is posted to the connection. The
 * connection's receivedBuffer signal brings the response back, and the stored callback runs.
 */
#include "ipc/KIPCServerToClientChannel.h"

#include "ipc/KIPCFrame.h"
#include "ipc/KIPCPendingCalls.h"
#include "ipc/KIPCServerConnection.h"
#include "runtime/KxLoggerLite.h"

#include <thrift/transport/TBufferTransports.h>

#include <QPointer>

namespace {

constexpr char LogTag[] = "Thrift IPC";

} // namespace

struct KIPCServerToClientChannel::KIPCServerToClientChannelPrivate
{
    // Becomes null when the connection is deleted, which good() and send() check.
    QPointer<KIPCServerConnection> connection;
    KIPCPendingCalls calls;
};

KIPCServerToClientChannel::KIPCServerToClientChannel(KIPCServerConnection* connection)
    : d(std::make_unique<KIPCServerToClientChannelPrivate>())
{
    d->connection = connection;
    connect(connection, &KIPCServerConnection::receivedBuffer, this,
            &KIPCServerToClientChannel::onReceivedBuffer);
    connect(connection, &KIPCServerConnection::connectionFinished, this,
            &KIPCServerToClientChannel::connectionFinished);
}

KIPCServerToClientChannel::~KIPCServerToClientChannel() = default;

bool KIPCServerToClientChannel::good() const
{
    return d->connection && d->connection->good();
}

void KIPCServerToClientChannel::sendAndRecvMessage(const VoidCallback& callback, Buffer* call, Buffer* answer)
{
    if (!good()) {
        KxLoggerLite::writeInfo(LogTag, "sendMessage disconnected");
        call->resetBuffer();
        answer->resetBuffer();
        const VoidCallback copy = callback; // it may delete the original
        copy();
        return;
    }
    // Unique for the connection, so that channels don't get the responses to each other's calls.
    const quint32 id = d->connection->nextCallId();
    // Stored before sending, so that even the fastest response finds its call.
    d->calls.add(id, callback, answer);
    send(KIPCFrameHeader::ReverseType, id, *call);
}

void KIPCServerToClientChannel::sendMessage(const VoidCallback&, Buffer* message)
{
    // ID 0 marks a message without a response. nextCallId() never returns it.
    send(KIPCFrameHeader::ForwardType, 0, *message);
}

void KIPCServerToClientChannel::send(quint32 type, quint32 id, Buffer& message)
{
    const QByteArray frame = makeFrame(type, id, 0, message);
    // The frame has its own copy of the bytes, so the caller can fill the buffer again before the
    // frame is written.
    message.resetBuffer();
    KIPCServerConnection* const connection = d->connection;
    if (connection)
        QMetaObject::invokeMethod(connection, [connection, frame, id] { connection->sendBuffer(frame, id); });
}

void KIPCServerToClientChannel::onReceivedBuffer(const QByteArray& payload, quint32 id)
{
    // All channels of a connection get this signal, so an unknown ID may belong to another
    // channel.
    if (!d->calls.contains(id)) {
        KxLoggerLite::writeInfo(LogTag, QString("KIPCServerConnectionPrivate: no cob %1").arg(id));
        return;
    }
    try {
        // The callback may delete this channel, so nothing below may use its members.
        d->calls.complete(id, payload.constData(), quint32(payload.size()));
    } catch (const std::exception& exception) {
        KxLoggerLite::writeInfo(LogTag,
                                "KIPCServerConnectionPrivate: " + QString::fromUtf8(exception.what()));
    }
}

#include "moc_KIPCServerToClientChannel.cpp"
