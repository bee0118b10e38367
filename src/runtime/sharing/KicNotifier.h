#pragma once

#include "platform/SettingsChange.h"

#include <functional>

namespace KIC {

// Calls back each time that something has changed which the system can signal. Kept by shared pointers, of which the
// manager has one while it waits.
class CORVANE_EXPORT Notifier
{
public:
    // Why it isn't called any more.
    enum StopReason { WatchLost = 1, ManagerStopped = 2, WaitRefused = 5 };
    using Changed = std::function<bool()>; // false: no more calls
    using Stopped = std::function<void(int reason)>;

    // Both may be empty. Changes are told on threads of the wait centre, one at a time.
    Notifier(Changed changed, Stopped stopped);
    virtual ~Notifier();
    Q_DISABLE_COPY(Notifier)

    // Only a valid one is given to a manager.
    virtual bool isValid() const = 0;
    virtual platform::KernelHandle handle() const = 0;
    // False when it is over.
    virtual bool notify();
    void stopped(int reason) const;

private:
    const Changed m_changed;
    const Stopped m_stopped;
};

// Watches a part of the user's settings, with everything below it, whichever process changes it.
class CORVANE_EXPORT BroadcastNotifier final : public Notifier
{
public:
    // The path counts from the user's tree: "Software\Halvane\Divive\6.0\Common\kic".
    BroadcastNotifier(const QString& path, Changed changed, Stopped stopped);

    bool isValid() const override { return m_change.isValid(); }
    platform::KernelHandle handle() const override { return m_change.handle(); }
    bool notify() override;

private:
    platform::SettingsChange m_change;
};

} // namespace KIC
