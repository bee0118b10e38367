/*
 * Waits for a handle with a thread pool wait that is armed again after each call of the function.
 * The state is in a shared block, which a running callback keeps alive even if the function
 * deletes the wait. Stopping clears the active flag, disarms the wait and then waits for running
 * callbacks, except on the callback's own thread, which would wait for itself.
 */
#include "runtime/sharing/WindowsWait.h"

namespace kconcurrent {

UserCallbackWrapper::UserCallbackWrapper(KernelHandle handle, WaitCallback callback)
    : m_handle(handle)
    , m_callback(std::move(callback))
{}

bool UserCallbackWrapper::call()
{
    if (!m_active)
        return false;
    m_callbackThread = std::this_thread::get_id();
    m_callback(m_handle, 0);
    m_callbackThread = std::thread::id();
    // Read again, because the function may have stopped the wait. False then prevents arming it
    // again.
    return m_active;
}

// The data that the wait shares with its running callback, which can delete the wait.
struct WindowsWait::Shared
{
    Shared(KernelHandle handle, WaitCallback callback)
        : wrapper(handle, std::move(callback))
    {}

    UserCallbackWrapper wrapper;
    std::mutex mutex; // prevents closing wait while it is armed again
    std::unique_ptr<platform::ThreadPoolWait> wait;
};

std::unique_ptr<WindowsWait> WindowsWait::create(KernelHandle handle, WaitCallback callback)
{
    auto shared = std::make_shared<Shared>(handle, std::move(callback));
    const std::weak_ptr<Shared> weak = shared;
    shared->wait = platform::ThreadPoolWait::create(handle, [weak] {
        const auto alive = weak.lock();
        if (!alive || !alive->wrapper.call())
            return;
        // The destructor can reset the wait after call() has returned, so the check and arm() need
        // the same lock.
        std::lock_guard lock(alive->mutex);
        if (alive->wait)
            alive->wait->arm();
    });
    if (!shared->wait)
        return nullptr;
    return std::unique_ptr<WindowsWait>(new WindowsWait(std::move(shared)));
}

WindowsWait::WindowsWait(std::shared_ptr<Shared> shared)
    : m_shared(std::move(shared))
{}

WindowsWait::~WindowsWait()
{
    stop();
    std::lock_guard lock(m_shared->mutex);
    m_shared->wait.reset();
}

void WindowsWait::start()
{
    // Set before arming, because the handle may already be signalled. An inactive call() would
    // return false, and the wait wouldn't be armed again.
    m_shared->wrapper.setActive(true);
    m_shared->wait->arm();
}

void WindowsWait::stop()
{
    m_shared->wrapper.setActive(false);
    m_shared->wait->disarm();
    if (!m_shared->wrapper.isCalledByThisThread())
        m_shared->wait->waitForCallbacks();
}

WindowsWaitThreadPool& WindowsWaitThreadPool::instance()
{
    static WindowsWaitThreadPool pool;
    return pool;
}

std::unique_ptr<IWait> WindowsWaitThreadPool::createWait(KernelHandle handle, WaitCallback callback)
{
    return WindowsWait::create(handle, std::move(callback));
}

} // namespace kconcurrent
