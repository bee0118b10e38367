#pragma once

#include "platform/ThreadPoolWait.h"
#include "runtime/sharing/WaitCenter.h"

#include <atomic>
#include <thread>

namespace kconcurrent {

// The callback of a wait. It exists until no thread runs it.
class UserCallbackWrapper
{
public:
    UserCallbackWrapper(KernelHandle handle, WaitCallback callback);

    // Calls the function. Returns false if the wait was stopped.
    bool call();
    bool isCalledByThisThread() const { return m_callbackThread == std::this_thread::get_id(); }
    void setActive(bool active) { m_active = active; }

private:
    const KernelHandle m_handle;
    const WaitCallback m_callback;
    std::atomic_bool m_active{false};
    std::atomic<std::thread::id> m_callbackThread{};
};

// A wait that uses the threads which all waits of the process share.
class WindowsWait : public IWait
{
public:
    static std::unique_ptr<WindowsWait> create(KernelHandle handle, WaitCallback callback);
    ~WindowsWait() override;

    void start() override;
    void stop() override;

private:
    struct Shared;
    explicit WindowsWait(std::shared_ptr<Shared> shared);

    std::shared_ptr<Shared> m_shared;
};

class WindowsWaitThreadPool : public IWaitThreadPool
{
public:
    static WindowsWaitThreadPool& instance();

    std::unique_ptr<IWait> createWait(KernelHandle handle, WaitCallback callback) override;
};

} // namespace kconcurrent
