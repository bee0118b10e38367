#pragma once

#include "web/bridge/nativex/WarChannelBase.h"

#include <QSocketNotifier>

#include <functional>

// The service's side of the channel to a client. Answers the client's calls.
class ClientChannel : public WarChannelBase
{
public:
    using Answer = std::function<KJSVariantList(const KJSVariantList& request)>;

    ClientChannel(const QString& name, Answer answer);

private:
    void serve();

    const Answer m_answer;
    QSocketNotifier m_requests;
};
