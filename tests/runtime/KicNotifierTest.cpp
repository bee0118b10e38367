/*
 * Checks that notifiers report changes to one part of the settings, whichever process makes them,
 * and that a manager runs, ends and limits them. Changes arrive asynchronously, so the tests write
 * a setting and then wait on a Counter. To show that something was not reported, they first wait
 * for a later or parallel report that must arrive.
 */
#include "runtime/sharing/KicNotifierManager.h"

#include "platform/KernelEvent.h"
#include "platform/krt/settings.h"
#include "support/ChildProcess.h"

#include <gmock/gmock.h>

#include <atomic>
#include <chrono>
#include <condition_variable>

namespace {

// Keys that write() takes as "watched/..." lie below this place; "elsewhere" lies beside it.
const QString Place = "Software\\Halvane\\Divive\\6.0\\Common\\watched";

// Counts changes, and waits for them.
class Counter
{
public:
    // The callback keeps a pointer to this Counter, so the Counter has to outlive the manager; the
    // tests declare it first. Returning false ends the notifier after its first change.
    KIC::Notifier::Changed callback(bool goesOn = true)
    {
        return [=] {
            const std::lock_guard lock(m_mutex);
            ++m_count;
            m_changed.notify_all();
            return goesOn;
        };
    }
    bool waitFor(int count)
    {
        std::unique_lock lock(m_mutex);
        // Checks the count before sleeping, so a change that came before the call isn't missed.
        return m_changed.wait_for(lock, std::chrono::minutes(2), [&] { return m_count >= count; });
    }
    int count()
    {
        const std::lock_guard lock(m_mutex);
        return m_count;
    }

private:
    std::mutex m_mutex;
    std::condition_variable m_changed;
    int m_count = 0;
};

void write(const QString& key, int value)
{
    krt::KCommonSettings().setValue(key, value);
}

TEST(KicNotifier, HearsOfItsPartOfTheSettingsFromAnyProcess)
{
    platform::KernelEvent isListening("listening");
    const pid_t other = support::inProcess([&] {
        // The child starts before the notifier exists and must not write until it is registered,
        // or the change would go unheard.
        isListening.wait(120'000);
        write("elsewhere", 1);
        write("watched/deep/down", 1);
    });
    Counter counter;
    KIC::NotifierManager manager;
    const auto notifier = std::make_shared<KIC::BroadcastNotifier>(Place, counter.callback(), nullptr);
    ASSERT_TRUE(notifier->isValid());
    EXPECT_EQ(manager.addNotifier(notifier), KIC::NotifierManager::Done);
    isListening.set();
    support::wait(other);
    ASSERT_TRUE(counter.waitFor(1));
    write("watched/deep/down", 2);
    ASSERT_TRUE(counter.waitFor(2));
    EXPECT_EQ(counter.count(), 2) << "what lies elsewhere isn't told";
    EXPECT_EQ(manager.removeNotifier(notifier), KIC::NotifierManager::Done);
    EXPECT_EQ(manager.removeNotifier(notifier), KIC::NotifierManager::NotFound);
}

TEST(KicNotifier, EndsWhenItsCallbackOrTheManagerSaysSo)
{
    Counter once;
    Counter always;
    std::atomic<int> reasons{0};
    const auto stopped = [&](int reason) { reasons += reason; };
    KIC::NotifierManager manager;
    const auto first = std::make_shared<KIC::BroadcastNotifier>(Place, once.callback(false), stopped);
    manager.addNotifier(first);
    manager.addNotifier(std::make_shared<KIC::BroadcastNotifier>(Place, always.callback(), stopped));
    write("watched/a", 1);
    ASSERT_TRUE(once.waitFor(1) && always.waitFor(1));
    write("watched/a", 2);
    ASSERT_TRUE(always.waitFor(2));
    // The other notifier has already heard the second change, so this one would have been told as
    // well if it were still registered.
    EXPECT_EQ(once.count(), 1);

    manager.stop();
    // The reasons are summed: the notifier that its own callback ended adds nothing, and the
    // remaining one adds ManagerStopped once.
    EXPECT_EQ(reasons, KIC::Notifier::ManagerStopped);
    EXPECT_EQ(manager.addNotifier(first), KIC::NotifierManager::IsStopped);
}

TEST(KicNotifier, AManagerHas63AtMost)
{
    // Uses no file watches, of which the system has few.
    class EventNotifier : public KIC::Notifier
    {
    public:
        // Nothing sets the event, so no change is ever reported through the null callback.
        EventNotifier()
            : Notifier(nullptr, nullptr)
        {}
        bool isValid() const override { return m_event.isValid(); }
        platform::KernelHandle handle() const override { return m_event.handle(); }

    private:
        platform::KernelEvent m_event;
    };
    KIC::NotifierManager manager;
    const auto add = [&] { return manager.addNotifier(std::make_shared<EventNotifier>()); };
    for (int i = 0; i < 63; ++i)
        ASSERT_EQ(add(), KIC::NotifierManager::Done);
    EXPECT_EQ(add(), KIC::NotifierManager::IsFull);
}

} // namespace
