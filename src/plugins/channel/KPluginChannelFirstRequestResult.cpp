#include "plugins/channel/KPluginChannelFirstRequestResult.h"

#include "platform/SharedMemory.h"
#include "platform/krt/KProcessLock.h"

#include <QByteArray>

namespace {

constexpr char Name[] = "kpluginchannel_firstrequestresult";
constexpr int Size = 8;

// Returns the lock that prevents others from reading the memory between its creation and the first write.
std::unique_ptr<IKProcessLockInstance> lockOfResult()
{
    std::unique_ptr<IKProcessLockInstance> lock(_XCreateKProcessLockInstance(Name));
    lock->lock();
    return lock;
}

} // namespace

KPluginChannelFirstRequestResult::KPluginChannelFirstRequestResult() = default;
KPluginChannelFirstRequestResult::~KPluginChannelFirstRequestResult() = default;

bool KPluginChannelFirstRequestResult::writeResultToSharedMemory(bool result)
{
    const auto lock = lockOfResult();
    if (!m_memory)
        m_memory = platform::SharedMemory::create(Name, platform::SharedMemory::Storage::Memory, Size);
    char* const text = m_memory && m_memory->size() >= 2 ? m_memory->view() : nullptr;
    if (!text)
        return false;
    text[0] = result ? '1' : '0';
    text[1] = '\0';
    return true;
}

std::optional<bool> KPluginChannelFirstRequestResult::readResultSharedMemory()
{
    const auto lock = lockOfResult();
    const auto memory = platform::SharedMemory::open(Name, platform::SharedMemory::Storage::Memory);
    const char* const text = memory && memory->size() > 0 ? memory->view() : nullptr;
    if (!text)
        return std::nullopt;
    return QByteArray(text, int(qstrnlen(text, uint(memory->size())))).toInt() != 0;
}
