#pragma once

#include "web/bridge/nativex/WarChannelBase.h"

// The client's side of a channel, which sends the requests.
class CORVANE_EXPORT WarChannelClient : public WarChannelBase
{
public:
    explicit WarChannelClient(const QString& name);

    // Returns whether any process has the channel open, on either side.
    static bool exists(const QString& name);
};
