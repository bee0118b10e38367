/*
 * Registers callbacks for kernel events at the WaitCenter and checks when they run and when they
 * stop. The callbacks run while the test goes on, so each test counts them in a Calls object and
 * waits there for a number to be reached. Registrations are removed before a test ends, because
 * the callbacks refer to its local variables.
 */
#include "runtime/sharing/WaitCenter.h"

#include <gmock/gmock.h>

#include <condition_variable>
#include <thread>

using kconcurrent::WaitCenter;
using platform::KernelEvent;

namespace {

// Counts calls. Tests can wait for them.
class Calls
{
public:
    void add()
    {
        std::lock_guard lock(m_mutex);
        ++m_count;
        m_changed.notify_all();
    }
    // Returns false after two minutes, so a call that doesn't come fails the test instead of
    // blocking it. More calls than asked for also count as reached.
    bool reach(int count)
    {
        std::unique_lock lock(m_mutex);
        return m_changed.wait_for(lock, std::chrono::minutes(2), [&] { return m_count >= count; });
    }
    int count()
    {
        std::lock_guard lock(m_mutex);
        return m_count;
    }

private:
    std::mutex m_mutex;
    std::condition_variable m_changed;
    int m_count = 0;
};

constexpr auto AShortWhile = std::chrono::milliseconds(30);

} // namespace

TEST(WaitCenter, CallsOnceForEachSignalUntilUnregistered)
{
    const auto center = WaitCenter::instance();
    KernelEvent event;
    Calls calls;
    ASSERT_TRUE(center->registerWait(this, event.handle(), [&](auto, quint32 result) {
        EXPECT_EQ(result, 0u);
        calls.add();
    }));
    // This owner already waits for this handle, and -1 is no handle, so both registrations are
    // refused.
    EXPECT_FALSE(center->registerWait(this, event.handle(), [](auto, auto) { FAIL(); }));
    EXPECT_FALSE(center->registerWait(this, -1, [](auto, auto) { FAIL(); }));

    for (int signal = 1; signal <= 20; ++signal) {
        // The next signal is sent only after the last one was answered, since two signals in quick
        // succession could merge into one call.
        event.set();
        ASSERT_TRUE(calls.reach(signal));
    }
    center->unregisterWait(this, event.handle());
    EXPECT_TRUE(center->isEmpty());
    event.set();
    // Gives a stray call time to arrive. Without the pause the count could be 20 just because it
    // was read too early.
    std::this_thread::sleep_for(AShortWhile);
    EXPECT_EQ(calls.count(), 20);
}

TEST(WaitCenter, RepeatsWhileAManualEventStaysUpForEachOwner)
{
    const auto center = WaitCenter::instance();
    KernelEvent event(KernelEvent::Reset::Manual);
    Calls first;
    Calls second;
    center->registerWait(&first, event.handle(), [&](auto, auto) { first.add(); });
    center->registerWait(&second, event.handle(), [&](auto, auto) { second.add(); });
    event.set();
    EXPECT_TRUE(first.reach(3) && second.reach(3));

    center->unregisterWait(&first, event.handle());
    // Read after unregisterWait has returned, so the number must not move while the second owner
    // gets three more calls.
    const int before = first.count();
    EXPECT_TRUE(second.reach(second.count() + 3));
    EXPECT_EQ(first.count(), before);
    center->unregisterWait(&second, event.handle());
}

TEST(WaitCenter, ACallbackThatUnregistersItselfAtOnceRunsOnce)
{
    const auto center = WaitCenter::instance();
    KernelEvent event(KernelEvent::Reset::Manual);
    event.set();
    Calls calls;
    constexpr int Waits = 10000;
    for (int wait = 1; wait <= Waits; ++wait) {
        center->registerWait(this, event.handle(), [&](platform::KernelHandle handle, auto) {
            // Unregistering before the callback returns keeps the raised event from calling it
            // again, and lets the next round register the same owner and handle.
            center->unregisterWait(this, handle);
            calls.add();
        });
        ASSERT_TRUE(calls.reach(wait));
    }
    EXPECT_EQ(calls.count(), Waits);
    EXPECT_TRUE(center->isEmpty());
}

TEST(WaitCenter, UnregisteringWaitsForTheCallbackButNotInsideIt)
{
    const auto center = WaitCenter::instance();
    KernelEvent inside;
    Calls calls;
    center->registerWait(this, inside.handle(), [&](platform::KernelHandle handle, auto) {
        center->unregisterWait(this, handle);
        calls.add();
    });
    inside.set();
    EXPECT_TRUE(calls.reach(1));
    EXPECT_TRUE(center->isEmpty());

    KernelEvent outside;
    Calls begun;
    std::atomic_bool ended{false};
    center->registerWait(this, outside.handle(), [&](auto, auto) {
        begun.add();
        // Keeps the callback busy while the test unregisters it. If unregisterWait didn't wait for
        // it, ended would still be false at the check.
        std::this_thread::sleep_for(AShortWhile);
        ended = true;
    });
    outside.set();
    EXPECT_TRUE(begun.reach(1));
    center->unregisterWait(this, outside.handle());
    EXPECT_TRUE(ended);
}
