/*
 * Keeps a list of notifiers and has the wait centre call back when one of their handles is
 * signalled. A started wait is ended when notify() returns false, by removeNotifier() or by
 * stop(); whichever takes the notifier off the list first also unregisters it. The mutex guards
 * the list and the stop flag, but isn't held while waits are ended or notifiers' functions run,
 * because these may call the manager again.
 */
#include "runtime/sharing/KicNotifierManager.h"

#include "runtime/sharing/WaitCenter.h"

#include <algorithm>

namespace KIC {

NotifierManager::NotifierManager()
    : m_waits(kconcurrent::WaitCenter::instance())
{}

NotifierManager::~NotifierManager()
{
    stop();
}

int NotifierManager::addNotifier(std::shared_ptr<Notifier> notifier)
{
    std::unique_lock lock(m_mutex);
    if (m_isStopped)
        return IsStopped;
    if (m_notifiers.size() >= MostNotifiers)
        return IsFull;
    m_notifiers.push_back(notifier);
    // Registered with the mutex held, so a callback that fires at once blocks in take() until the
    // outcome is settled.
    const bool isWaiting =
        m_waits->registerWait(notifier.get(), notifier->handle(), [this, notifier](auto, quint32 result) {
            if (result == 0)
                onWaitSignalled(notifier);
        });
    if (isWaiting)
        return Done;
    // This is still the entry added above, because the mutex has been held since then. If the same
    // notifier was already waiting, its first entry stays.
    m_notifiers.pop_back();
    lock.unlock();
    notifier->stopped(Notifier::WaitRefused);
    return Done;
}

void NotifierManager::onWaitSignalled(const std::shared_ptr<Notifier>& notifier)
{
    if (!notifier->notify() && take(notifier.get()))
        m_waits->unregisterWait(notifier.get(), notifier->handle());
}

bool NotifierManager::take(const Notifier* notifier)
{
    const std::lock_guard lock(m_mutex);
    const auto found = std::find_if(m_notifiers.begin(), m_notifiers.end(),
                                    [=](const auto& each) { return each.get() == notifier; });
    if (found == m_notifiers.end())
        return false;
    m_notifiers.erase(found);
    return true;
}

int NotifierManager::removeNotifier(const std::shared_ptr<Notifier>& notifier)
{
    if (!take(notifier.get()))
        return NotFound;
    m_waits->unregisterWait(notifier.get(), notifier->handle());
    return Done;
}

void NotifierManager::stop()
{
    std::unique_lock lock(m_mutex);
    m_isStopped = true;
    // Once the list is empty, take() fails in a running callback, so no wait is ended twice.
    const auto notifiers = std::exchange(m_notifiers, {});
    lock.unlock();
    for (const auto& notifier : notifiers) {
        m_waits->unregisterWait(notifier.get(), notifier->handle());
        notifier->stopped(Notifier::ManagerStopped);
    }
}

} // namespace KIC
