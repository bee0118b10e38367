#pragma once

#include "platform/KernelEvent.h"

#include <functional>
#include <memory>

namespace platform {

// Waits for a kernel handle and then calls a function. All objects of the process share a few threads for
// this. The handle must stay open while the object exists.
class ThreadPoolWait
{
public:
    using Callback = std::function<void()>;

    // Returns null if the system can't wait for the handle.
    static std::unique_ptr<ThreadPoolWait> create(KernelHandle handle, Callback callback);
    // Prevents further calls. Doesn't wait for a call that is running.
    ~ThreadPoolWait();

    // Allows one call, which is made when the handle is signalled, or immediately if it already is.
    void arm();
    void disarm();
    // Waits until no call is running.
    void waitForCallbacks();

    struct State;

private:
    explicit ThreadPoolWait(std::shared_ptr<State> state);

    std::shared_ptr<State> m_state;
};

} // namespace platform
