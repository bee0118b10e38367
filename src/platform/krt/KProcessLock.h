#pragma once

#include "platform/Export.h"

// A lock by name that all processes of the user share. It is given up when its process ends, however that
// happens.
class CORVANE_EXPORT IKProcessLockInstance
{
public:
    virtual ~IKProcessLockInstance();

    // Waits for the lock, without a limit when the time is negative; false when it wasn't to be had.
    virtual bool lock(int milliseconds = -1) = 0;
    virtual void unlock() = 0;
    // False when there can be no such lock, for want of a folder or of rights: nobody holds it, and waiting
    // is in vain.
    virtual bool isPossible() const = 0;
    // Whether anyone holds the lock, this object included.
    virtual bool isLocked() const = 0;
    // Gives the lock up and deletes the object.
    virtual void release() = 0;
};

// Owned by the caller. The name is UTF-8.
CORVANE_EXPORT IKProcessLockInstance* _XCreateKProcessLockInstance(const char* name);
