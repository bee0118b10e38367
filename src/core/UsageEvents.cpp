#include "core/UsageEvents.h"

#include <atomic>
#include <shared_mutex>

namespace corvane {

namespace {

// Posts share the lock, so that a receiver doesn't die under them.
std::shared_mutex receiverMutex;
std::atomic<IUsageEventReceiver*> theReceiver{nullptr};

} // namespace

IUsageEventReceiver::~IUsageEventReceiver() = default;

void postUsageEvent(const QString& name, const UsageValues& values, int oneIn)
{
    if (!theReceiver.load(std::memory_order_relaxed))
        return;
    const std::shared_lock lock(receiverMutex);
    if (IUsageEventReceiver* receiver = theReceiver)
        receiver->receiveUsageEvent(name, values, oneIn);
}

void setUsageEventReceiver(IUsageEventReceiver* receiver)
{
    const std::unique_lock lock(receiverMutex);
    theReceiver = receiver;
}

} // namespace corvane
