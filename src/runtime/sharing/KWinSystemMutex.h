#pragma once

#include "platform/Export.h"

#include <QString>

#include <memory>

class IKProcessLockInstance;

// The base of named mutexes that the user's processes share.
class CORVANE_EXPORT KSystemMutexImpl
{
public:
    explicit KSystemMutexImpl(const QString& name);
    virtual ~KSystemMutexImpl();

    // Returns whether any process holds the mutex.
    virtual bool isLocked() const = 0;
    // Waits for the mutex. Returns false if it isn't available in time. If `milliseconds` is negative, waits
    // without a limit.
    virtual bool lock(int milliseconds) = 0;
    virtual void unlock() = 0;

protected:
    const QString m_name;
};

// A named mutex that one thread of one process can hold. It is released when the object is deleted or the
// process ends, even if the process was killed. If the name contains a separator, lock() fails. Locking and
// unlocking are logged.
class CORVANE_EXPORT KWinSystemMutex : public KSystemMutexImpl
{
public:
    explicit KWinSystemMutex(const QString& name);
    ~KWinSystemMutex() override;

    bool isLocked() const override;
    bool lock(int milliseconds) override;
    void unlock() override;

private:
    void log(const char* operation, const char* outcome) const;

    const std::unique_ptr<IKProcessLockInstance> m_lock;
    bool m_isOwner = false;
};
