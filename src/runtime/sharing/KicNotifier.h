#pragma once

#include "platform/SettingsChange.h"

#include <functional>

namespace KIC {

// Calls a function each time that a handle of the system signals a change. Owned by shared pointers. The
// manager holds one of these pointers while it waits.
class CORVANE_EXPORT Notifier
{
public:
    // The reason why no more changes are reported.
    enum StopReason { WatchLost = 1, ManagerStopped = 2, WaitRefused = 5 };
    using Changed = std::function<bool()>; // return false to get no more calls
    using Stopped = std::function<void(int reason)>;

    // Creates a notifier. Its functions can be empty. They are called on the wait centre's threads, one call
    // at a time.
    Notifier(Changed changed, Stopped stopped);
    virtual ~Notifier();
    Q_DISABLE_COPY(Notifier)

    // Returns whether changes can be watched. If not, don't pass the object to a manager.
    virtual bool isValid() const = 0;
    virtual platform::KernelHandle handle() const = 0;
    // Reports a change. Returns false to get no more calls.
    virtual bool notify();
    void stopped(int reason) const;

private:
    const Changed m_changed;
    const Stopped m_stopped;
};

// Watches a part of the user's settings with everything under it, for changes by any process.
class CORVANE_EXPORT BroadcastNotifier final : public Notifier
{
public:
    // `path` begins at the user's settings, for example "Software\Halvane\Divive\6.0\Common\kic".
    BroadcastNotifier(const QString& path, Changed changed, Stopped stopped);

    bool isValid() const override { return m_change.isValid(); }
    platform::KernelHandle handle() const override { return m_change.handle(); }
    bool notify() override;

private:
    platform::SettingsChange m_change;
};

} // namespace KIC
