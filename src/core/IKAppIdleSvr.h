#pragma once

class QObject;

// A host that knows when its user pauses offers it (KCoreApplication::idleSvr). Who is registered gets an
// event of type IdleEvent each time the application turns idle.
class IKAppIdleSvr
{
public:
    static constexpr int IdleEvent = 0x8002;

    virtual bool isEnabled() const = 0;
    virtual void registerObject(QObject* object, bool flag) = 0;

protected:
    ~IKAppIdleSvr() = default;
};
