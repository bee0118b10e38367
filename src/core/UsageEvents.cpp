#include "core/UsageEvents.h"

#include <atomic>
#include <shared_mutex>
#include <utility>

namespace corvane {

namespace {

// Shared by posts, so that the receiver isn't deleted during a call.
std::shared_mutex receiverMutex;
std::atomic<IUsageEventReceiver*> theReceiver{nullptr};
// Set during a post, because the receiver may post events, too.
thread_local bool isPosting = false;

} // namespace

IUsageEventReceiver::~IUsageEventReceiver() = default;

void postUsageEvent(const QString& name, const UsageValues& values, int oneIn)
{
    if (!theReceiver.load(std::memory_order_relaxed))
        return;
    const bool isNested = std::exchange(isPosting, true);
    {
        std::shared_lock lock(receiverMutex, std::defer_lock);
        if (!isNested)
            lock.lock();
        if (IUsageEventReceiver* receiver = theReceiver)
            receiver->receiveUsageEvent(name, values, oneIn);
    }
    isPosting = isNested;
}

void setUsageEventReceiver(IUsageEventReceiver* receiver)
{
    const std::unique_lock lock(receiverMutex);
    theReceiver = receiver;
}

} // namespace corvane
