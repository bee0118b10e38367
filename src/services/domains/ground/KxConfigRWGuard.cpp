#include "services/domains/ground/KxConfigRWGuard.h"

#include "platform/RuntimeFolder.h"
#include "platform/krt/KProcessLock.h"

KxConfigRWGuard::~KxConfigRWGuard() = default;

KxConfigRWGuardWin::KxConfigRWGuardWin(const QString& name)
    : m_lock(platform::runtimeFolder().isEmpty() ? nullptr
                                                 : _XCreateKProcessLockInstance(name.toUtf8().constData()))
{}

KxConfigRWGuardWin::~KxConfigRWGuardWin() = default;

bool KxConfigRWGuardWin::lock()
{
    return tryLock(-1);
}

bool KxConfigRWGuardWin::tryLock(int milliseconds)
{
    return isValid() && m_lock->lock(milliseconds);
}

bool KxConfigRWGuardWin::tryLock()
{
    return tryLock(0);
}

void KxConfigRWGuardWin::unlock()
{
    if (isValid())
        m_lock->unlock();
}

bool KxConfigRWGuardWin::isValid() const
{
    return m_lock != nullptr;
}
