#pragma once

#include "web/bridge/nativex/WarChannelBase.h"

// The client's side.
class CORVANE_EXPORT WarChannelClient : public WarChannelBase
{
public:
    explicit WarChannelClient(const QString& name);
};
