#include "runtime/KThreadTaskPoster.h"

#include "support/GuiTest.h"

#include <QSemaphore>

#define HERE KThreadTaskLocation(__func__, __FILE__, __LINE__)

using KThreadTaskPosterTest = support::GuiTest;

TEST_F(KThreadTaskPosterTest, RunsFunctionsWhereTheyArePostedTo)
{
    KThreadTaskPoster poster;
    std::atomic<QThread*> own{nullptr};
    std::atomic<QThread*> main{nullptr};
    std::atomic<QThread*> delayed{nullptr};
    poster.postTask(
        [&](const std::atomic_bool&) {
            own = QThread::currentThread();
            KThreadTaskPoster::postMainThreadTask(
                [&](const std::atomic_bool&) { main = QThread::currentThread(); }, HERE);
        },
        HERE);
    poster.postDelayTask([&](const std::atomic_bool&) { delayed = QThread::currentThread(); }, 10, HERE);

    EXPECT_TRUE(waitFor([&] { return own && main && delayed; }));
    EXPECT_NE(own, QThread::currentThread());
    EXPECT_EQ(main, QThread::currentThread());
    EXPECT_EQ(delayed, own);
}

TEST_F(KThreadTaskPosterTest, SkipsWhatIsCancelledBeforeItStarts)
{
    QSemaphore blocked;
    std::atomic_int runs{0};
    const auto count = [&](const std::atomic_bool&) { ++runs; };
    {
        KThreadTaskPoster poster;
        poster.postTask([&](const std::atomic_bool&) { blocked.acquire(); }, HERE);
        poster.postTask(count, HERE)->cancel();
        poster.postTask(count, HERE)->setCancelWhenDestroy();
        poster.postDelayTask(count, 5, HERE)->setCancelWhenDestroy();
        poster.postTask(count, HERE);
        blocked.release();
        EXPECT_TRUE(waitFor([&] { return runs == 1; }));
        EXPECT_FALSE(waitFor([&] { return runs > 1; }, 50));
    }
}

TEST_F(KThreadTaskPosterTest, EndsWithFunctionsStillQueuedDelayedAndRunning)
{
    auto held = std::make_shared<int>();
    std::atomic_bool begun{false};
    {
        KThreadTaskPoster poster;
        poster.postTask(
            [&begun, held](const std::atomic_bool& cancelled) {
                begun = true;
                while (!cancelled)
                    QThread::msleep(1);
            },
            HERE);
        poster.postTask([held](const std::atomic_bool&) { FAIL(); }, HERE);
        poster.postDelayTask([held](const std::atomic_bool&) { FAIL(); }, 5000, HERE);
        EXPECT_TRUE(waitFor([&] { return begun.load(); }));
    }
    EXPECT_EQ(held.use_count(), 1) << "a task outlived its poster";
}
