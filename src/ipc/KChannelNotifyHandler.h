#pragma once

#include "ipc/LocalSocketState.h"
#include "platform/Export.h"

// An observer of a client channel's connection. Called on the channel's thread. Owned by the code that
// creates it.
class CORVANE_EXPORT KChannelNotifyHandler
{
public:
    KChannelNotifyHandler() = default;
    virtual ~KChannelNotifyHandler();

    virtual void onConnected() {}
    virtual void onDisconnected() {}
    virtual void onError(LocalSocketError) {}
};
