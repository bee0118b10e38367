#include "runtime/threads/KThreadPool.h"
#include "support/GuiTest.h"

#include <QDir>
#include <QPointer>

#include <thread>

using corvane::KTask;
using corvane::KThreadPool;

namespace {

int threadsNamed(const QByteArray& name)
{
    int count = 0;
    for (const QString& id : QDir("/proc/self/task").entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        QFile file("/proc/self/task/" + id + "/comm");
        if (file.open(QFile::ReadOnly) && file.readAll().trimmed() == name)
            ++count;
    }
    return count;
}

} // namespace

using KThreadPoolExpirySlow = support::GuiTest;
using KThreadPoolExpiryTest = support::GuiTest;

// This test takes as long as idle threads live.
TEST_F(KThreadPoolExpirySlow, IdleThreadsEndAndNewWorkStartsNewOnes)
{
    KThreadPool none(2, 0, "none", 200);
    KThreadPool one(2, 1, "one", 200);
    const auto occupy = [](KThreadPool& pool) {
        std::atomic<int> arrived{0};
        const auto meet = [&arrived] {
            for (++arrived; arrived < 2;)
                std::this_thread::yield();
        };
        auto first = pool.run(meet);
        pool.run(meet).get();
        first.get();
    };
    occupy(none);
    occupy(one);
    EXPECT_EQ(threadsNamed("none"), 2);

    QElapsedTimer idle;
    idle.start();
    EXPECT_TRUE(waitFor([] { return threadsNamed("none") == 0 && threadsNamed("one") == 1; }));
    EXPECT_GE(idle.elapsed(), 28000);
    occupy(none);
    occupy(one);
}

TEST_F(KThreadPoolExpiryTest, StoppedPoolDeletesItselfAfterItsRunningWork)
{
    const QPointer<KThreadPool> unused = new KThreadPool(1, 1, "unused", 10);
    const QPointer<KThreadPool> busy = new KThreadPool(1, 1, "busy", 10);
    std::atomic<bool> release{false};
    std::atomic<bool> started{false};
    busy->start(new KTask([&] {
        for (started = true; !release;)
            std::this_thread::yield();
    }));
    EXPECT_TRUE(waitFor([&] { return started.load(); }));
    std::thread([&] { unused->asyncStopAndAutoDelete(); }).join();
    busy->asyncStopAndAutoDelete();
    EXPECT_TRUE(waitFor([&] { return !unused; }));
    EXPECT_TRUE(busy);
    KTask late([] {});
    EXPECT_FALSE(busy->start(&late));
    release = true;
    EXPECT_TRUE(waitFor([&] { return !busy; }));
}
