#pragma once

#include "platform/Export.h"

// A named lock that all processes of the user share. It is released when its process ends, even if it was
// killed.
class CORVANE_EXPORT IKProcessLockInstance
{
public:
    virtual ~IKProcessLockInstance();

    // Waits for the lock. Returns false if it isn't available in time. If `milliseconds` is negative, waits
    // without a limit.
    virtual bool lock(int milliseconds = -1) = 0;
    virtual void unlock() = 0;
    // Returns false if the lock can't be created because of a missing folder or permission. Then nobody can
    // hold it, and waiting is useless.
    virtual bool isPossible() const = 0;
    // Returns whether any process holds the lock, including this one.
    virtual bool isLocked() const = 0;
    // Releases the lock and deletes the object.
    virtual void release() = 0;
};

// Creates a lock, which the caller must release. `name` is in UTF-8.
CORVANE_EXPORT IKProcessLockInstance* _XCreateKProcessLockInstance(const char* name);
