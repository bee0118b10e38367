#pragma once

#include "runtime/sharing/KicNotifier.h"

#include <memory>
#include <mutex>
#include <vector>

namespace kconcurrent {
class IWaitCenter;
}

namespace KIC {

// Waits for notifiers, without a thread of its own. From any thread, also from what notifiers call.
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
    // Stops. A callback that runs has ended afterwards.
    ~NotifierManager();
    Q_DISABLE_COPY(NotifierManager)

    int addNotifier(std::shared_ptr<Notifier> notifier);
    int removeNotifier(const std::shared_ptr<Notifier>& notifier);
    // For good. Users stop it before what the callbacks use goes.
    void stop();

private:
    void onWaitSignalled(const std::shared_ptr<Notifier>& notifier);
    // False when it isn't there.
    bool take(const Notifier* notifier);

    const std::shared_ptr<kconcurrent::IWaitCenter> m_waits;
    std::mutex m_mutex;
    bool m_isStopped = false;
    std::vector<std::shared_ptr<Notifier>> m_notifiers;
};

} // namespace KIC
