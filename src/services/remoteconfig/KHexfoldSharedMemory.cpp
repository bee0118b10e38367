#include "services/remoteconfig/KHexfoldSharedMemory.h"

#include "platform/SharedMemory.h"
#include "runtime/sharing/KWinSystemMutex.h"

namespace {

const QString Name = QStringLiteral("B6E156CD-A1BF-42C1-ADFB-23F3E6F4EE01-");

} // namespace

KHexfoldSharedMemory::KHexfoldSharedMemory(const QString& suffix)
    : KSharedMemoryWrapper(0)
    , m_lock(std::make_unique<KWinSystemMutex>(QString("khexfold_sharedmem_locker_%1%2").arg(Name, suffix)))
{
    setKey(Name + suffix);
    // New memory contains only zeros. It isn't cleared here, because another process may have written to it
    // already.
    m_isUsable = create(HeadSize + MostBytes, ReadWrite) && size() >= HeadSize + MostBytes;
}

KHexfoldSharedMemory::~KHexfoldSharedMemory() = default;

bool KHexfoldSharedMemory::isLocked() const
{
    return m_lock->isLocked();
}

bool KHexfoldSharedMemory::lock(int milliseconds)
{
    if (!m_lock->lock(milliseconds))
        return false;
    // The last writer may have been killed while it was writing.
    if (m_isUsable && memory()->hasUnfinishedWrite())
        memory()->completeWrite();
    return true;
}

void KHexfoldSharedMemory::unlock()
{
    m_lock->unlock();
}

const char* KHexfoldSharedMemory::attachedConstData()
{
    return m_isUsable ? static_cast<const char*>(constData()) : nullptr;
}

void KHexfoldSharedMemory::writeAll(const QByteArray& bytes, int offset)
{
    if (m_isUsable)
        writeWhole(bytes.constData(), bytes.size(), offset);
}
