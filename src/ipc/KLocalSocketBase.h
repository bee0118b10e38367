#pragma once

#include "ipc/IKxLocalSocket.h"
#include "ipc/IKxLocalSocketNotify.h"

// Passes a socket's notifications on to its owner, if there is one.
class KLocalSocketBase : public IKxLocalSocket, private IKxLocalSocketNotify
{
protected:
    explicit KLocalSocketBase(IKxLocalSocketNotify* owner)
        : m_owner(owner)
    {}

    IKxLocalSocketNotify& notifications() { return *this; }

private:
    void onConnected() override
    {
        if (m_owner)
            m_owner->onConnected();
    }
    void onDisconnected() override
    {
        if (m_owner)
            m_owner->onDisconnected();
    }
    void onError(LocalSocketError error) override
    {
        if (m_owner)
            m_owner->onError(error);
    }
    void onStateChanged(LocalSocketState state) override
    {
        if (m_owner)
            m_owner->onStateChanged(state);
    }
    void onRecvData(const char* data, quint32 size) override
    {
        if (m_owner)
            m_owner->onRecvData(data, size);
    }

    IKxLocalSocketNotify* const m_owner;
};
