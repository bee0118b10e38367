#pragma once

#include "platform/Export.h"

#include <QString>

#include <memory>

class IKProcessLockInstance;

// A mutex by name that the user's processes share.
class CORVANE_EXPORT KSystemMutexImpl
{
public:
    explicit KSystemMutexImpl(const QString& name);
    virtual ~KSystemMutexImpl();

    // Whether anyone holds the mutex.
    virtual bool isLocked() const = 0;
    // Waits that long at most, without a limit when the time is negative.
    virtual bool lock(int milliseconds) = 0;
    virtual void unlock() = 0;

protected:
    const QString m_name;
};

// Lets one process, and in it one thread, do a piece of work at a time. Given up with its object, or with its
// process however that ends. Nobody gets one whose name has a separator. Every change of hands is logged.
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
