/*
 * Passes signalled changes on to the functions given at construction and, for settings, first
 * checks that the watch still works.
 */
#include "runtime/sharing/KicNotifier.h"

namespace KIC {

Notifier::Notifier(Changed changed, Stopped stopped)
    : m_changed(std::move(changed))
    , m_stopped(std::move(stopped))
{}

Notifier::~Notifier() = default;

bool Notifier::notify()
{
    // An empty function counts as false, so the first change ends the calls.
    return m_changed && m_changed();
}

void Notifier::stopped(int reason) const
{
    if (m_stopped)
        m_stopped(reason);
}

BroadcastNotifier::BroadcastNotifier(const QString& path, Changed changed, Stopped stopped)
    : Notifier(std::move(changed), std::move(stopped))
    , m_change(platform::Settings("HKEY_CURRENT_USER\\" + path))
{}

bool BroadcastNotifier::notify()
{
    // Later changes signal the handle again.
    const bool isChanged = m_change.take();
    if (!m_change.isValid()) {
        stopped(WatchLost);
        return false;
    }
    // A signal without a change returns true, which keeps the wait going without calling the
    // function.
    return !isChanged || Notifier::notify();
}

} // namespace KIC
