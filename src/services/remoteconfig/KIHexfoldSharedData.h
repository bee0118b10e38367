#pragma once

#include <QStringList>

// What the process that writes a project's data tells all others of it, as long as it holds the lock. In mode
// 0 they read on.
class KIHexfoldSharedData
{
public:
    // What they leave alone: the whole project, or the modules that are named.
    enum Mode { Everything = 1, NamedModules = 2 };

    virtual ~KIHexfoldSharedData() = default;

    // Whether any process holds it.
    virtual bool isLocked() = 0;
    // Waits without a limit when the time is negative.
    virtual bool lock(int timeoutMs) = 0;
    virtual void unlock() = 0;
    // In mode 2 this stores the ids alone; setMode makes them count.
    virtual void setUpdateIds(int mode, const QStringList& ids) = 0;
    virtual QStringList updateIds() = 0;
    virtual void setMode(int mode) = 0;
    virtual int mode() = 0;
};
