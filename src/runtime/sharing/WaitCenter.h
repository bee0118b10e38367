#pragma once

#include "platform/Export.h"
#include "platform/KernelEvent.h"

#include <functional>
#include <memory>
#include <mutex>
#include <unordered_map>

namespace kconcurrent {

using platform::KernelHandle;

// Gets the handle and the result of the wait, which is 0 when the handle was signalled. Runs on a thread of
// its own choice, several callbacks at a time.
using WaitCallback = std::function<void(KernelHandle handle, quint32 result)>;

// Waits for kernel objects without a thread of the caller's.
class IWaitCenter
{
public:
    virtual ~IWaitCenter() = default;

    // The callback runs each time the handle is signalled, again at once while it stays signalled. False when
    // this owner waits for the handle already, or the handle can't be waited for. The handle stays open until
    // the wait is unregistered.
    virtual bool registerWait(const void* owner, KernelHandle handle, WaitCallback callback) = 0;
    // Returns when the callback has ended, unless it is the callback that calls.
    virtual void unregisterWait(const void* owner, KernelHandle handle) = 0;
    virtual bool isEmpty() const = 0;
};

// One wait. It is stopped before it is destroyed.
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

    // Null when the handle can't be waited for.
    virtual std::unique_ptr<IWait> createWait(KernelHandle handle, WaitCallback callback) = 0;
};

// The wait centre of the process.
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
