#pragma once

#include "runtime/sharing/KicNotifier.h"

#include <memory>
#include <mutex>
#include <vector>

namespace kconcurrent {
class IWaitCenter;
}

namespace KIC {

// Waits for notifiers without a thread of its own. Thread-safe. Can also be called by notifiers.
class CORVANE_EXPORT NotifierManager
{
public:
    static constexpr size_t MostNotifiers = 63;

    enum Result {
        Done = 0,
        IsStopped = 2,
        IsFull = 3,
        NotFound = 4,
    };

    NotifierManager();
    // Stops waiting. Returns when no function of a notifier is running.
    ~NotifierManager();
    Q_DISABLE_COPY(NotifierManager)

    // Begins waiting for a notifier. Returns Done if that has succeeded.
    int addNotifier(std::shared_ptr<Notifier> notifier);
    int removeNotifier(const std::shared_ptr<Notifier>& notifier);
    // Stops waiting permanently. Call before deleting anything that the notifiers' functions use.
    void stop();

private:
    void onWaitSignalled(const std::shared_ptr<Notifier>& notifier);
    // Removes a notifier. Returns false if it isn't in the list.
    bool take(const Notifier* notifier);

    const std::shared_ptr<kconcurrent::IWaitCenter> m_waits;
    std::mutex m_mutex;
    bool m_isStopped = false;
    std::vector<std::shared_ptr<Notifier>> m_notifiers;
};

} // namespace KIC
