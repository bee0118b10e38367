#pragma once

#include <QStringList>

// The state that a process shares with all others while it writes a project's data. It is valid while that
// process holds the lock. In mode 0, the other processes can read all data.
class KIHexfoldSharedData
{
public:
    // The data that other processes must not read: that of the whole project, or of the named modules.
    enum Mode { Everything = 1, NamedModules = 2 };

    virtual ~KIHexfoldSharedData() = default;

    // Returns whether any process holds the lock.
    virtual bool isLocked() = 0;
    // Acquires the lock. If timeoutMs is negative, waits without a limit.
    virtual bool lock(int timeoutMs) = 0;
    virtual void unlock() = 0;
    // Stores the mode and the modules' IDs. In mode 2 only the IDs are stored; call setMode() to apply them.
    virtual void setUpdateIds(int mode, const QStringList& ids) = 0;
    virtual QStringList updateIds() = 0;
    virtual void setMode(int mode) = 0;
    virtual int mode() = 0;
};
