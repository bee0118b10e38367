#include "ClientChannel.h"

#include "web/bridge/nativex/ValueEncoding.h"

ClientChannel::ClientChannel(const QString& name, Answer answer)
    : WarChannelBase(name, clientEventName(name), serverEventName(name))
    , m_answer(std::move(answer))
    , m_requests(received().handle(), QSocketNotifier::Read)
{
    QObject::connect(&m_requests, &QSocketNotifier::activated, [this] { serve(); });
}

void ClientChannel::serve()
{
    if (!received().wait(0))
        return;
    KJSVariantList request;
    const bool isWhole = readReply(*this, request);
    releaseReceived();
    // The client is waiting, so it always gets an answer. An empty one means that the call has failed.
    if (!writeRequest(isWhole ? m_answer(request) : KJSVariantList(), *this))
        writeRequest({}, *this);
    sent().set();
}
