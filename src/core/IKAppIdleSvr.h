#pragma once

#include "platform/Export.h"

class QObject;

// Notifies objects when the user pauses. Hosts that can detect this return it from
// KCoreApplication::idleSvr(). Registered objects get an event of type IdleEvent each time the application
// becomes idle.
class CORVANE_EXPORT IKAppIdleSvr
{
public:
    static constexpr int IdleEvent = 0x8002;

    virtual bool isEnabled() const = 0;
    virtual void registerObject(QObject* object, bool flag) = 0;

protected:
    ~IKAppIdleSvr() = default;
};
