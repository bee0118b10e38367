#pragma once

#include "platform/KernelEvent.h"

#include <functional>
#include <memory>

namespace platform {

// Waits for a kernel handle on threads that all waits of the process share, and calls back on one of them.
// The handle has to stay open as long as this object lives.
class ThreadPoolWait
{
public:
    using Callback = std::function<void()>;

    // Null when the handle is none that can be waited for.
    static std::unique_ptr<ThreadPoolWait> create(KernelHandle handle, Callback callback);
    // No call begins afterwards; one that runs goes on.
    ~ThreadPoolWait();

    // One call, when the handle is signalled next or is signalled already.
    void arm();
    void disarm();
    // Returns when no call runs any more.
    void waitForCallbacks();

    struct State;

private:
    explicit ThreadPoolWait(std::shared_ptr<State> state);

    std::shared_ptr<State> m_state;
};

} // namespace platform
