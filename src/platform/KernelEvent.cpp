#include "platform/KernelEvent.h"

#include <cerrno>
#include <chrono>
#include <mutex>
#include <unordered_set>

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

namespace platform {

namespace {

// The kernel doesn't know which events are automatic.
struct AutomaticEvents
{
    std::mutex mutex;
    std::unordered_set<KernelHandle> handles;

    bool contains(KernelHandle handle)
    {
        std::lock_guard lock(mutex);
        return handles.count(handle) > 0;
    }
};

AutomaticEvents& automaticEvents()
{
    static auto* all = new AutomaticEvents;
    return *all;
}

bool takeDown(KernelHandle handle)
{
    eventfd_t count;
    return ::eventfd_read(handle, &count) == 0;
}

} // namespace

KernelEvent::KernelEvent(Reset reset)
    : m_handle(::eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK))
    , m_reset(reset)
{
    if (reset == Reset::Automatic) {
        std::lock_guard lock(automaticEvents().mutex);
        automaticEvents().handles.insert(m_handle);
    }
}

KernelEvent::~KernelEvent()
{
    if (m_reset == Reset::Automatic) {
        std::lock_guard lock(automaticEvents().mutex);
        automaticEvents().handles.erase(m_handle);
    }
    ::close(m_handle);
}

void KernelEvent::set()
{
    ::eventfd_write(m_handle, 1);
}

void KernelEvent::reset()
{
    takeDown(m_handle);
}

bool KernelEvent::wait(int milliseconds)
{
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::milliseconds(milliseconds);
    for (;;) {
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
        if (isSignalled(m_handle, milliseconds < 0 ? -1 : int(qMax<qint64>(left, 0)))) {
            if (passSignalled(m_handle))
                return true;
        } else if (milliseconds >= 0 && Clock::now() >= end) {
            return false;
        }
    }
}

bool passSignalled(KernelHandle handle)
{
    return !automaticEvents().contains(handle) || takeDown(handle);
}

bool isSignalled(KernelHandle handle, int milliseconds)
{
    pollfd request{handle, POLLIN, 0};
    return ::poll(&request, 1, milliseconds) > 0;
}

} // namespace platform
