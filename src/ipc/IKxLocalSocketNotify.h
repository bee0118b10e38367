#pragma once

#include "ipc/LocalSocketState.h"

#include <QtGlobal>

// Notifications for the owner of a local socket, on the thread that called init(). They may close or delete
// the socket.
class IKxLocalSocketNotify
{
public:
    virtual void onConnected() = 0;
    virtual void onDisconnected() = 0;
    virtual void onError(LocalSocketError error) = 0;
    virtual void onStateChanged(LocalSocketState state) = 0;
    // `data` is only valid during the call.
    virtual void onRecvData(const char* data, quint32 size) = 0;

protected:
    ~IKxLocalSocketNotify() = default;
};
