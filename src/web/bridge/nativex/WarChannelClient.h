#pragma once

#include "web/bridge/nativex/WarChannelBase.h"

// The client's side: it asks.
class CORVANE_EXPORT WarChannelClient : public WarChannelBase
{
public:
    explicit WarChannelClient(const QString& name);

    // Whether any process has this channel open, on either side.
    static bool exists(const QString& name);
};
