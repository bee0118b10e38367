#pragma once

#include "ipc/LocalSocketState.h"
#include "platform/Export.h"

// Follows the connection of a client's channel, on the thread that owns the channel. Whoever makes it owns
// it.
class CORVANE_EXPORT KChannelNotifyHandler
{
public:
    KChannelNotifyHandler() = default;
    virtual ~KChannelNotifyHandler();

    virtual void onConnected() {}
    virtual void onDisconnected() {}
    virtual void onError(LocalSocketError) {}
};
