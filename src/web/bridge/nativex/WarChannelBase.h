#pragma once

#include "platform/KernelEvent.h"
#include "web/bridge/nativex/WarShmBuffer.h"

#include <memory>

namespace platform {
class SharedMemory;
}

// One side of the channel between a client and its service: two events and the memory for one message, which
// both sides use in turn. A long message gets memory of its own.
class CORVANE_EXPORT WarChannelBase : public WarShmBuffer
{
public:
    ~WarChannelBase() override;
    Q_DISABLE_COPY(WarChannelBase)

    const char* readBuffer(quint32* length) override;
    char* writeBuffer(quint32 length) override;

    // False when the system had no events or no memory for it.
    bool isValid() const;

    // Signalled when this side has a message for the other, and the other way round.
    platform::KernelEvent& sent() { return m_sent; }
    platform::KernelEvent& received() { return m_received; }

    // Gives back the memory of the last long message that came. The other side may need its name.
    void releaseReceived();

protected:
    WarChannelBase(const QString& name, const QString& sentEventName, const QString& receivedEventName);

    // Gives back the memory of the last long message that was written.
    void releaseSent();

private:
    const QString m_name;
    const QString m_sentEventName;
    const QString m_receivedEventName;
    platform::KernelEvent m_sent;
    platform::KernelEvent m_received;
    std::unique_ptr<platform::SharedMemory> m_message;
    std::unique_ptr<platform::SharedMemory> m_longSent;
    std::unique_ptr<platform::SharedMemory> m_longReceived;
};
