#pragma once

#include "ipc/LocalSocketState.h"

#include <QtGlobal>

// What the owner of a local socket hears of it, on the thread that initialised the socket. It may close or
// delete the socket from here.
class IKxLocalSocketNotify
{
public:
    virtual void onConnected() = 0;
    virtual void onDisconnected() = 0;
    virtual void onError(LocalSocketError error) = 0;
    virtual void onStateChanged(LocalSocketState state) = 0;
    // The bytes are there until the call returns.
    virtual void onRecvData(const char* data, quint32 size) = 0;

protected:
    ~IKxLocalSocketNotify() = default;
};
