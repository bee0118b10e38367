#include "ipc/KxNotifyAsyncChannel.h"

#include "ipc/KLocalServer.h"

#include <thrift/transport/TBufferTransports.h>

KxNotifyAsyncChannel::KxNotifyAsyncChannel(KLocalServer* server)
    : m_server(server)
{}

KxNotifyAsyncChannel::~KxNotifyAsyncChannel() = default;

void KxNotifyAsyncChannel::sendMessage(const VoidCallback&, Buffer* message)
{
    if (KLocalServer* const server = m_server) {
        uchar* bytes = nullptr;
        quint32 size = 0;
        message->getBuffer(&bytes, &size);
        const auto copy = std::make_shared<Buffer>(bytes, size, Buffer::COPY);
        QMetaObject::invokeMethod(
            server, [server, copy] { server->broadcast(copy); }, Qt::QueuedConnection);
    }
    message->resetBuffer();
}
