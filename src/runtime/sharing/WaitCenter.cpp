#include "runtime/sharing/WaitCenter.h"

#include "runtime/sharing/WindowsWait.h"

namespace kconcurrent {

size_t WaitCenter::KeyHash::operator()(const Key& key) const
{
    return std::hash<const void*>()(key.owner) * 31 + std::hash<KernelHandle>()(key.handle);
}

std::shared_ptr<IWaitCenter> WaitCenter::instance()
{
    static const auto center = std::make_shared<WaitCenter>(WindowsWaitThreadPool::instance());
    return center;
}

WaitCenter::WaitCenter(IWaitThreadPool& threads)
    : m_threads(threads)
{}

bool WaitCenter::registerWait(const void* owner, KernelHandle handle, WaitCallback callback)
{
    std::unique_ptr<IWait> wait = m_threads.createWait(handle, std::move(callback));
    if (!wait)
        return false;
    std::lock_guard lock(m_mutex);
    const auto [place, isNew] = m_waits.try_emplace({owner, handle}, std::move(wait));
    // Called with the lock, because the callback may run before start() returns and unregister the wait.
    if (isNew)
        place->second->start();
    return isNew;
}

void WaitCenter::unregisterWait(const void* owner, KernelHandle handle)
{
    // Ended without the lock, because its callback may use the wait centre.
    std::unique_ptr<IWait> wait;
    std::lock_guard lock(m_mutex);
    const auto place = m_waits.find({owner, handle});
    if (place == m_waits.end())
        return;
    wait = std::move(place->second);
    m_waits.erase(place);
}

bool WaitCenter::isEmpty() const
{
    std::lock_guard lock(m_mutex);
    return m_waits.empty();
}

} // namespace kconcurrent
