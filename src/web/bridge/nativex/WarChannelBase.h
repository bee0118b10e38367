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

    // False when the system had no events or no memory for the channel.
    bool isValid() const;

    const char* readBuffer(quint32* length) override;
    // What is written here stays until the other side answers.
    char* writeBuffer(quint32 length) override;
    // Gives back the memory of a long message that came. The other side may need its name for the next one.
    void releaseReceived();

    // Set when a message is ready for the other side, and by the other side for this one.
    platform::KernelEvent& sent() { return m_sent; }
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
