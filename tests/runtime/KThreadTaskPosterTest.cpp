#include "runtime/threads/KThreadTaskPoster.h"

#include "platform/krt/krt.h"
#include "runtime/threads/ThreadsAtEnd.h"
#include "support/GuiTest.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QSemaphore>
#include <QWidget>

#include <thread>

using KThreadTaskPosterTest = support::GuiTest;

TEST_F(KThreadTaskPosterTest, RunsFunctionsWhereTheyArePostedTo)
{
    KThreadTaskPoster poster;
    std::atomic<QThread*> own{nullptr};
    std::atomic<QThread*> main{nullptr};
    std::atomic<QThread*> delayed{nullptr};
    poster.postTask([&](const std::atomic_bool&) {
        own = QThread::currentThread();
        KThreadTaskPoster::postMainThreadTask([&] { main = QThread::currentThread(); });
    });
    // The delay doesn't need the thread that has posted the function.
    std::thread([&] {
        poster.postDelayTask([&](const std::atomic_bool&) { delayed = QThread::currentThread(); }, 10);
    }).join();

    EXPECT_TRUE(waitFor([&] { return own && main && delayed; }));
    EXPECT_NE(own, QThread::currentThread());
    EXPECT_EQ(main, QThread::currentThread());
    EXPECT_EQ(delayed, own);
}

TEST_F(KThreadTaskPosterTest, RunsWhatSeveralThreadsPostAtOnce)
{
    constexpr int Calls = 2000;
    std::atomic_int runs{0};
    KThreadTaskPoster shared;
    KThreadTaskPoster others[3];
    for (KThreadTaskPoster& other : others) {
        other.postTask([&] {
            for (int i = 0; i < Calls; ++i) {
                shared.postTask([&runs] { ++runs; });
                shared.postDelayTask([&runs] { ++runs; }, 0);
            }
        });
    }
    EXPECT_TRUE(waitFor([&] { return runs == 2 * Calls * int(std::size(others)); }));
}

TEST(KThreadTaskPoster, PostsNowhereOnceTheApplicationIsGone)
{
    EXPECT_TRUE(KThreadTaskPoster::postMainThreadTask([](const std::atomic_bool&) { FAIL(); }));
}

TEST_F(KThreadTaskPosterTest, SkipsWhatIsCancelledBeforeItStarts)
{
    QSemaphore blocked;
    std::atomic_int runs{0};
    const auto count = [&](const std::atomic_bool&) { ++runs; };
    {
        KThreadTaskPoster poster;
        poster.postTask([&](const std::atomic_bool&) { blocked.acquire(); });
        poster.postTask(count)->cancel();
        poster.postTask(count)->setCancelWhenDestroy();
        poster.postDelayTask(count, 5)->setCancelWhenDestroy();
        poster.postTask(count);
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
        poster.postTask([&begun, held](const std::atomic_bool& cancelled) {
            begun = true;
            while (!cancelled)
                QThread::msleep(1);
        });
        poster.postTask([held](const std::atomic_bool&) { FAIL(); });
        poster.postDelayTask([held](const std::atomic_bool&) { FAIL(); }, 5000);
        EXPECT_TRUE(waitFor([&] { return begun.load(); }));
    }
    EXPECT_EQ(held.use_count(), 1) << "a task outlived its poster";
}

TEST_F(KThreadTaskPosterTest, ItsOwnFunctionCanHaveTheLastReferenceToItsOwner)
{
    auto owner = std::make_shared<KThreadTaskPoster>();
    std::atomic<QThread*> own{nullptr};
    QSemaphore isReleased;
    owner->postTask([&own, &isReleased, owner] {
        own = QThread::currentThread();
        isReleased.acquire();
    });
    EXPECT_TRUE(waitFor([&] { return own.load(); }));
    const QPointer<QThread> thread = own.load();
    owner.reset();
    isReleased.release();
    EXPECT_TRUE(waitFor([&] { return !thread; }));
}

TEST_F(KThreadTaskPosterTest, CallsForAHalfDestroyedWindowWaitWhileAFunctionEnds)
{
    bool isCalled = false;
    QMetaObject::invokeMethod(
        qApp, [&] { isCalled = true; }, Qt::QueuedConnection);
    const auto finish = [calls = 0](int) mutable { return ++calls == 2; };
    QElapsedTimer waited;
    waited.start();
    EXPECT_TRUE(corvane::awaitThreads(finish, "test"));
    EXPECT_TRUE(!isCalled || waited.hasExpired(1000));
    // There are no more windows.
    corvane::awaitThreadsAtEnd([&](int) { return isCalled; }, "test", 10'000);
    krt::clear();
    EXPECT_TRUE(isCalled);
    EXPECT_FALSE(corvane::areThreadsLeft());
}

TEST_F(KThreadTaskPosterTest, OnlyCallsForWhichAThreadIsBlockedRunWhileAFunctionEnds)
{
    bool isReported = true;
    // On a busy machine, a function can take so long that all calls run.
    for (int attempt = 0; isReported && attempt < 10; ++attempt) {
        isReported = false;
        QObject receiver;
        QSemaphore begun;
        {
            KThreadTaskPoster poster;
            poster.postTask([&] {
                begun.release();
                QMetaObject::invokeMethod(
                    qApp, [&isReported] { isReported = true; }, Qt::QueuedConnection);
                QMetaObject::invokeMethod(
                    &receiver, [] {}, Qt::BlockingQueuedConnection);
            });
            begun.acquire();
        }
    }
    EXPECT_FALSE(isReported);
}

namespace {

// A dialog whose function reports its progress to it, and still runs while the dialog is being destroyed.
class Dialog : public QWidget
{
public:
    Dialog(QObject* owner, std::atomic_int& calls)
    {
        auto* const poster = new KThreadTaskPoster(owner ? owner : this);
        if (owner)
            owner->setParent(this);
        poster->postTask([this, guard = QPointer<QWidget>(this), &calls](const std::atomic_bool& cancelled) {
            isBegun = true;
            while (!cancelled)
                QThread::msleep(1);
            QMetaObject::invokeMethod(
                this, [&calls] { calls += 100; }, Qt::QueuedConnection);
            KThreadTaskPoster::postMainThreadTask([guard, &calls] { calls += guard ? 100 : 1; });
            QMetaObject::invokeMethod(
                qApp, [&calls] { ++calls; }, Qt::BlockingQueuedConnection);
        });
    }

    std::atomic_bool isBegun{false};
};

} // namespace

TEST_F(KThreadTaskPosterTest, CallsDontReachAWidgetThatIsDeletingItsChildren)
{
    for (QObject* const owner : {static_cast<QObject*>(nullptr), new QObject}) {
        std::atomic_int calls{0};
        auto dialog = std::make_unique<Dialog>(owner, calls);
        EXPECT_TRUE(waitFor([&] { return dialog->isBegun.load(); }));
        dialog.reset();
        EXPECT_GT(calls, 0) << "the function has waited for the last call";
        QCoreApplication::sendPostedEvents();
        EXPECT_EQ(calls, 2)
            << "only the last two are run, and the first of them sees that the dialog is gone";
    }
}
