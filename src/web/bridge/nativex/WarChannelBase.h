#pragma once

#include "platform/KernelEvent.h"
#include "web/bridge/nativex/WarShmBuffer.h"

#include <memory>

namespace platform {
class SharedMemory;
}

// One side of the channel between a client and its service. The channel has two events and the shared
// memory for one message, which both sides use in turn. A long message gets shared memory of its own.
class CORVANE_EXPORT WarChannelBase : public WarShmBuffer
{
public:
    ~WarChannelBase() override;
    Q_DISABLE_COPY(WarChannelBase)

    // Returns whether the events and the shared memory for the channel were created.
    bool isValid() const;

    const char* readBuffer(quint32* length) override;
    // Returns memory for a message, or null if there is no room. The message is kept until the other side
    // replies.
    char* writeBuffer(quint32 length) override;
    // Releases the memory of a received long message. Call it soon, because the other side may need its
    // name for the next message.
    void releaseReceived();

    // The event that this side sets if a message is ready for the other side.
    platform::KernelEvent& sent() { return m_sent; }
    // The event that the other side sets if a message is ready for this side.
    platform::KernelEvent& received() { return m_received; }

protected:
    WarChannelBase(const QString& name, const QString& sentEventName, const QString& receivedEventName);

    static QString serverEventName(const QString& channelName);
    static QString clientEventName(const QString& channelName);

private:
    const QString m_longSentName;
    const QString m_longReceivedName;
    platform::KernelEvent m_sent;
    platform::KernelEvent m_received;
    const std::unique_ptr<platform::SharedMemory> m_message;
    std::unique_ptr<platform::SharedMemory> m_longSent;
    std::unique_ptr<platform::SharedMemory> m_longReceived;
};
