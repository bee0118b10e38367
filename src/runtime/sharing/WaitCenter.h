#pragma once

#include "platform/Export.h"
#include "platform/KernelEvent.h"

#include <functional>
#include <memory>
#include <mutex>
#include <unordered_map>

namespace kconcurrent {

using platform::KernelHandle;

// Receives the handle and the result of the wait, which is 0 if the handle was signalled. Called on any
// thread. Several functions can run at the same time.
using WaitCallback = std::function<void(KernelHandle handle, quint32 result)>;

// Waits for kernel objects without blocking a thread of the caller.
class IWaitCenter
{
public:
    virtual ~IWaitCenter() = default;

    // Calls `callback` whenever the handle is signalled, and again immediately if it stays signalled. The
    // handle must stay open until unregisterWait(). Returns false if the owner already waits for the handle
    // or the system can't wait for it.
    virtual bool registerWait(const void* owner, KernelHandle handle, WaitCallback callback) = 0;
    // Ends a wait. Returns when its callback has ended, unless it is called by that callback.
    virtual void unregisterWait(const void* owner, KernelHandle handle) = 0;
    virtual bool isEmpty() const = 0;
};

// A wait for one handle. Must be stopped before it is deleted.
class IWait
{
public:
    virtual ~IWait() = default;

    virtual void start() = 0;
    virtual void stop() = 0;
};

class IWaitThreadPool
{
public:
    virtual ~IWaitThreadPool() = default;

    // Returns null if the system can't wait for the handle.
    virtual std::unique_ptr<IWait> createWait(KernelHandle handle, WaitCallback callback) = 0;
};

// The wait centre of the process, which instance() returns.
class CORVANE_EXPORT WaitCenter : public IWaitCenter
{
public:
    static std::shared_ptr<IWaitCenter> instance();

    explicit WaitCenter(IWaitThreadPool& threads);

    bool registerWait(const void* owner, KernelHandle handle, WaitCallback callback) override;
    void unregisterWait(const void* owner, KernelHandle handle) override;
    bool isEmpty() const override;

private:
    struct Key
    {
        const void* owner;
        KernelHandle handle;

        bool operator==(const Key& other) const { return owner == other.owner && handle == other.handle; }
    };
    struct KeyHash
    {
        size_t operator()(const Key& key) const;
    };

    IWaitThreadPool& m_threads;
    mutable std::mutex m_mutex;
    std::unordered_map<Key, std::unique_ptr<IWait>, KeyHash> m_waits;
};

} // namespace kconcurrent
