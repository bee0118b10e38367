#include "runtime/sharing/KSharedMemoryCommon.h"

#include "platform/SharedMemory.h"
#include "platform/krt/KProcessLock.h"

#include <QUuid>

#include <limits>

namespace {

constexpr int LengthHeader = 4;
// How long a reader waits for an unfinished write, in milliseconds.
constexpr int ReaderPatience = 1000;

} // namespace

KSharedMemoryCommon::KSharedMemoryCommon(const QString& name)
    : KSharedMemoryWrapper(LengthHeader)
{
    setKey(name);
}

KSharedMemoryCommon::~KSharedMemoryCommon() = default;

QString KSharedMemoryCommon::createUniqueName()
{
    return QUuid::createUuid().toString();
}

bool KSharedMemoryCommon::create(int size, int accessMode)
{
    if (size < 0 || size > std::numeric_limits<int>::max() - LengthHeader)
        return false;
    if (!KSharedMemoryWrapper::create(size + LengthHeader, accessMode))
        return false;
    setDataSize(size);
    return true;
}

int KSharedMemoryCommon::size() const
{
    return KSharedMemoryWrapper::size() - LengthHeader;
}

IKProcessLockInstance& KSharedMemoryCommon::lock()
{
    if (!m_lock)
        m_lock.reset(_XCreateKProcessLockInstance((key() + "_lock").toUtf8().constData()));
    return *m_lock;
}

// Waits if another process is writing. If that process was killed, finishes its write.
void KSharedMemoryCommon::completeWrite()
{
    if (!memory() || !memory()->hasUnfinishedWrite() || !lock().lock(ReaderPatience))
        return;
    memory()->completeWrite();
    m_lock->unlock();
}

int KSharedMemoryCommon::read(void* buffer, int length, int offset)
{
    completeWrite();
    return KSharedMemoryWrapper::read(buffer, length, offset);
}

void* KSharedMemoryCommon::data()
{
    completeWrite();
    auto* whole = static_cast<char*>(KSharedMemoryWrapper::data());
    return whole ? whole + LengthHeader : nullptr;
}

const void* KSharedMemoryCommon::constData()
{
    completeWrite();
    const auto* whole = static_cast<const char*>(KSharedMemoryWrapper::constData());
    return whole ? whole + LengthHeader : nullptr;
}

bool KSharedMemoryCommon::writeLocked(const void* data, int length, int offset, int milliseconds)
{
    if (offset < -1 || offset > std::numeric_limits<int>::max() - LengthHeader || !lock().lock(milliseconds))
        return false;
    if (memory())
        memory()->completeWrite();
    const int written = writeWhole(data, length, offset == -1 ? -1 : offset + LengthHeader);
    m_lock->unlock();
    return written == length;
}
