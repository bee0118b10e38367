#include "runtime/threads/KThreadPool.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QThread>

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <set>
#include <thread>

using corvane::KRunnable;
using corvane::KTask;
using corvane::KThreadPool;

namespace {

// Stops work items until the test opens it, and counts those that have arrived.
class Gate
{
public:
    void pass()
    {
        std::unique_lock lock(m_mutex);
        ++m_arrived;
        m_changed.notify_all();
        m_changed.wait(lock, [this] { return m_open; });
    }

    void awaitArrivals(int count)
    {
        std::unique_lock lock(m_mutex);
        m_changed.wait(lock, [this, count] { return m_arrived >= count; });
    }

    void open()
    {
        const std::lock_guard lock(m_mutex);
        m_open = true;
        m_changed.notify_all();
    }

private:
    std::mutex m_mutex;
    std::condition_variable m_changed;
    int m_arrived = 0;
    bool m_open = false;
};

struct CountedItem : KRunnable
{
    explicit CountedItem(std::atomic<int>& alive)
        : alive(alive)
    {
        ++alive;
    }
    ~CountedItem() override { --alive; }
    void run() override
    {
        ++runs;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }

    std::atomic<int>& alive;
    inline static std::atomic<int> runs{0};
};

// Returns how often each thread with that name has gone to sleep.
QByteArrayList timesAsleepOf(const QByteArray& name)
{
    QByteArrayList counts;
    for (const QString& id : QDir("/proc/self/task").entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        QFile file("/proc/self/task/" + id + "/status");
        if (!file.open(QFile::ReadOnly))
            continue;
        const QByteArrayList lines = file.readAll().split('\n');
        if (lines.first() != "Name:\t" + name)
            continue;
        for (const QByteArray& line : lines) {
            if (line.startsWith("voluntary_ctxt_switches"))
                counts << line;
        }
    }
    return counts;
}

} // namespace

TEST(KThreadPool, LimitsItsThreadsAndRunsAllItems)
{
    KThreadPool pool(2, 5, "two", 200);
    Gate gate;
    std::mutex mutex;
    std::set<std::thread::id> threads;
    std::vector<std::future<void>> results;
    for (int i = 0; i < 3; ++i)
        results.push_back(pool.run([&] {
            gate.pass();
            const std::lock_guard lock(mutex);
            threads.insert(std::this_thread::get_id());
        }));
    gate.awaitArrivals(2);
    EXPECT_EQ(pool.activeThreadCount(), 2);
    EXPECT_TRUE(pool.hasTasks());
    gate.open();
    for (auto& result : results)
        result.get();
    EXPECT_EQ(threads.size(), 2u);
    EXPECT_FALSE(pool.hasTasks());

    KThreadPool atLeastOne(0, 0, "one", 200);
    EXPECT_EQ(atLeastOne.run([] { return 42; }).get(), 42);
}

TEST(KThreadPool, RunsEveryItemOfManyThreadsOnce)
{
    constexpr int Producers = 4;
    constexpr int ItemsEach = 5000;
    KThreadPool pool(4, 1, "busy", 200);
    std::atomic<int> runs{0};
    std::vector<std::thread> producers;
    for (int i = 0; i < Producers; ++i)
        producers.emplace_back([&] {
            for (int item = 0; item < ItemsEach; ++item)
                ASSERT_TRUE(pool.start(new KTask([&] { ++runs; })));
        });
    for (std::thread& producer : producers)
        producer.join();
    while (!pool.isIdle())
        std::this_thread::yield();
    EXPECT_EQ(runs, Producers * ItemsEach);
}

TEST(KThreadPool, GivesBackWhatHasNotStarted)
{
    KThreadPool pool(1, 1, "one", 200);
    Gate gate;
    auto running = new KTask([&] { gate.pass(); });
    std::atomic<int> alive{0};
    CountedItem queued(alive);
    ASSERT_TRUE(pool.start(running));
    gate.awaitArrivals(1);
    ASSERT_TRUE(pool.start(&queued));
    EXPECT_FALSE(pool.deleteTask(running));
    EXPECT_TRUE(pool.deleteTask(&queued));
    EXPECT_FALSE(pool.deleteTask(&queued));
    EXPECT_FALSE(pool.deleteTask(nullptr));
    EXPECT_FALSE(pool.start(nullptr));
    gate.open();
    pool.waitForTask(running);
    EXPECT_EQ(pool.activeThreadCount(), 0);
}

TEST(KThreadPool, DropsQueuedWorkAndCanBeUsedAgain)
{
    constexpr int Items = 10000;
    KThreadPool pool(4, 1, "full", 1);
    std::atomic<int> alive{0};
    for (int i = 0; i < Items; ++i)
        pool.start(new CountedItem(alive));
    std::atomic<bool> finished{false};
    Gate gate;
    auto dropped = pool.run([] {});

    pool.waitForDone();
    EXPECT_LT(CountedItem::runs, Items);
    EXPECT_EQ(alive, 0);
    EXPECT_TRUE(pool.isIdle());
    EXPECT_THROW(dropped.get(), std::future_error);

    // The item takes far longer than the pool's wait time of 1 ms, but its thread still ends.
    auto slow = pool.run([&] {
        gate.pass();
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        finished = true;
    });
    gate.awaitArrivals(1);
    gate.open();
    pool.waitForDone();
    EXPECT_TRUE(finished);
    EXPECT_EQ(pool.run([] { return 7; }).get(), 7);
}

TEST(KThreadPool, RefusesWorkWhileItDrains)
{
    KThreadPool pool(1, 1, "draining", 1);
    std::atomic<bool> refused{false};
    Gate gate;
    pool.start(new KTask([&] {
        gate.pass();
        // The drain has begun when the pool refuses work.
        std::atomic<int> alive{0};
        CountedItem item(alive);
        while (pool.start(&item))
            pool.deleteTask(&item);
        refused = true;
    }));
    gate.awaitArrivals(1);
    gate.open();
    pool.waitForDone();
    EXPECT_TRUE(refused);
}

// A thread that regularly looks for work would go to sleep more than once.
TEST(KThreadPool, IdleThreadsSleepThrough)
{
    KThreadPool pool(8, 8, "idle", 200);
    Gate gate;
    for (int i = 0; i < 8; ++i)
        pool.start(new KTask([&] { gate.pass(); }));
    gate.awaitArrivals(8);
    gate.open();

    // Waits, because on a busy machine the threads need a while to become idle.
    QByteArrayList before;
    for (QByteArrayList now = timesAsleepOf("idle"); now != before; now = timesAsleepOf("idle")) {
        before = now;
        std::this_thread::sleep_for(std::chrono::seconds(1));
    }
    EXPECT_EQ(before.size(), 8);
}
