#pragma once

#include "web/bridge/nativex/WarChannelBase.h"

#include <QSocketNotifier>

#include <functional>

// The service's end of the channel to one client, which replies to its requests.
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
