/*
 * Passes messages between two processes through named shared memory, with one event for each
 * direction. The length of a message is in the header of the common memory. The message follows it
 * there if it is short; otherwise it is in extra memory, whose name comes from the sender's event.
 * The callers set and await the events themselves.
 */
#include "web/bridge/nativex/WarChannelBase.h"

#include "platform/SharedMemory.h"
#include "runtime/KxLoggerLite.h"

#include <cerrno>
#include <cstring>

using platform::SharedMemory;

namespace {

constexpr quint32 LongestShortMessage = 2048;
// The header of the shared memory: the length of the message, whether short or long.
constexpr quint32 HeaderSize = sizeof(quint32);
constexpr int WarningLevel = 3;

std::unique_ptr<SharedMemory> openMessage(const QString& channelName)
{
    // The result is either null or mapped with at least 4 + 2048 = 2052 bytes, so later code only
    // has to test for null.
    auto memory = SharedMemory::create(channelName + "_SHM", SharedMemory::Storage::Memory,
                                       HeaderSize + LongestShortMessage);
    const bool isUsable =
        memory && memory->size() >= qint64(HeaderSize + LongestShortMessage) && memory->view();
    return isUsable ? std::move(memory) : nullptr;
}

// Returns null if the name is still taken, for example because the other side hasn't released the
// previous long message.
std::unique_ptr<SharedMemory> CreateFileMappingEXCL(quint32 size, const QString& name)
{
    auto memory = SharedMemory::createNew(name, SharedMemory::Storage::Memory, size);
    if (!memory && errno == EEXIST) {
        KxLoggerLite::writeLevelV(WarningLevel, __FILE__, __LINE__,
                                  "`anonymous-namespace'::CreateFileMappingEXCL", L"ipcevent",
                                  L"CreateFileMappingW exit %ls", name.toStdWString().c_str());
    }
    return memory;
}

} // namespace

WarChannelBase::WarChannelBase(const QString& name, const QString& sentEventName,
                               const QString& receivedEventName)
    : m_longSentName(sentEventName + "_SHMEX")
    , m_longReceivedName(receivedEventName + "_SHMEX")
    , m_sent(sentEventName)
    , m_received(receivedEventName)
    , m_message(openMessage(name))
{}

WarChannelBase::~WarChannelBase() = default;

QString WarChannelBase::serverEventName(const QString& channelName)
{
    return channelName + "_ChnServer";
}

QString WarChannelBase::clientEventName(const QString& channelName)
{
    return channelName + "_ChnClient";
}

bool WarChannelBase::isValid() const
{
    return m_sent.isValid() && m_received.isValid() && m_message;
}

const char* WarChannelBase::readBuffer(quint32* length)
{
    // Ends the life of the pointer that an earlier call returned for a long message.
    releaseReceived();
    if (!m_message)
        return nullptr;
    // The length is copied once and the checks use the copy, because the other process can change
    // the memory. A length of 2048 is still short; 5000 needs extra memory of at least 5000 bytes.
    std::memcpy(length, m_message->view(), sizeof *length);
    if (*length <= LongestShortMessage)
        return m_message->view() + HeaderSize;
    m_longReceived = SharedMemory::open(m_longReceivedName, SharedMemory::Storage::Memory);
    return m_longReceived && m_longReceived->size() >= *length ? m_longReceived->view() : nullptr;
}

char* WarChannelBase::writeBuffer(quint32 length)
{
    if (!m_message)
        return nullptr;
    std::memcpy(m_message->view(), &length, sizeof length);
    if (length <= LongestShortMessage)
        return m_message->view() + HeaderSize;
    if (!m_longSent || m_longSent->size() < length) {
        // The old memory must go first, because the new one has the same name and must not exist
        // yet. Memory of 5000 bytes is reused for 4000 bytes, but replaced for 6000.
        m_longSent.reset();
        m_longSent = CreateFileMappingEXCL(length, m_longSentName);
    }
    return m_longSent ? m_longSent->view() : nullptr;
}

void WarChannelBase::releaseReceived()
{
    m_longReceived.reset();
}
