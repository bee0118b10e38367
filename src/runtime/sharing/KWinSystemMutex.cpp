/*
 * Implements a named lock between processes on top of a process lock object, with a flag that
 * records whether this object holds it.
 */
#include "runtime/sharing/KWinSystemMutex.h"

#include "platform/PathInside.h"
#include "platform/krt/KProcessLock.h"
#include "runtime/KxLoggerLite.h"

KSystemMutexImpl::KSystemMutexImpl(const QString& name)
    : m_name(name)
{}

KSystemMutexImpl::~KSystemMutexImpl() = default;

KWinSystemMutex::KWinSystemMutex(const QString& name)
    : KSystemMutexImpl(name)
    , m_lock(_XCreateKProcessLockInstance(name.toUtf8().constData()))
{}

KWinSystemMutex::~KWinSystemMutex()
{
    unlock();
}

void KWinSystemMutex::log(const char* operation, const char* outcome) const
{
    KxLoggerLite::writeInfo("khexfold",
                            QStringLiteral("KWinSystemMutex::%1,%2%3").arg(operation, m_name, outcome));
}

bool KWinSystemMutex::isLocked() const
{
    if (m_isOwner)
        return true;
    if (!m_lock->isLocked())
        return false;
    log("isLocked", " has been locked");
    return true;
}

bool KWinSystemMutex::lock(int milliseconds)
{
    // A repeated call succeeds without locking again. Locks aren't counted, so a single unlock()
    // releases the mutex after several calls of lock().
    if (m_isOwner)
        return true;
    m_isOwner = platform::isPlainName(m_name) && m_lock->lock(milliseconds);
    log("lock", m_isOwner ? " lock success" : " lock failed");
    return m_isOwner;
}

void KWinSystemMutex::unlock()
{
    // Without this check, the destructor would release a lock that this object has failed to get.
    if (!m_isOwner)
        return;
    m_lock->unlock();
    m_isOwner = false;
    log("unlock", " unlocked");
}
