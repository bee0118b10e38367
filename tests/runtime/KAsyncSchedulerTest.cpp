/*
 * Runs jobs through a KAsyncScheduler and checks where they run, when they run again and what
 * becomes of them when they are deleted or the scheduler stops. It works on the shared global pool
 * after startAsGlobalOne(), and it refuses tasks before start() and after stop(). A job works on a
 * pool thread but completes in the thread it lives in, here that of the test. Flags that both
 * threads use are therefore atomic.
 */
#include "runtime/threads/KAsyncScheduler.h"

#include "runtime/threads/KAsyncTask.h"
#include "runtime/threads/KThreadPool.h"
#include "support/GuiTest.h"

#include <QPointer>
#include <QThread>

#include <atomic>

using corvane::KAsyncScheduler;
using corvane::KAsyncTask;
using corvane::KTask;
using corvane::KThreadPool;

namespace {

// Records what the scheduler does with it. The default of deletedByScheduler suits jobs made with
// new; a job on the stack that gets as far as its completion has to set it to false.
struct Job : KAsyncTask
{
    void doRun() override
    {
        ++runs;
        workedElsewhere = QThread::currentThread() != thread();
        if (work)
            work();
    }
    void onRunComplete() override { completedAtHome = QThread::currentThread() == thread(); }
    bool needRunAgain(int& delay) override
    {
        // The old value of again is tested, so it counts the extra runs: 1 gives true, then 0
        // gives false, which makes two runs. Reading 4 after setting 5 means that the first run is
        // over and the pause has come.
        delay = 200;
        return again-- > 0;
    }
    bool canAutoDelete() override { return deletedByScheduler; }

    std::function<void()> work;
    std::atomic<int> runs{0};
    std::atomic<bool> workedElsewhere{false};
    bool completedAtHome = false;
    bool deletedByScheduler = true;
    int again = 0;
};

} // namespace

using KAsyncSchedulerTest = support::GuiTest;

TEST_F(KAsyncSchedulerTest, CompletesInTheTasksThreadAndRunsAgainWhenAsked)
{
    KAsyncScheduler scheduler;
    Job refused;
    EXPECT_FALSE(scheduler.addTask(&refused));
    EXPECT_TRUE(scheduler.start(2, 200));
    EXPECT_FALSE(scheduler.addTask(nullptr));

    auto* job = new Job;
    const QPointer<Job> alive = job;
    job->again = 1;
    int completions = 0;
    // Without a context object the lambda runs directly in the emitting thread. Equal counts show
    // that no second run begins before the first is reported.
    QObject::connect(job, &KAsyncTask::signalRunComplete, [&] {
        ++completions;
        EXPECT_TRUE(job->workedElsewhere);
        EXPECT_TRUE(job->completedAtHome);
        EXPECT_EQ(job->runs, completions);
    });
    QElapsedTimer timer;
    timer.start();
    EXPECT_TRUE(scheduler.addTask(job));
    EXPECT_TRUE(waitFor([&] { return !alive; }));
    EXPECT_EQ(completions, 2);
    EXPECT_GE(timer.elapsed(), 200);
}

TEST_F(KAsyncSchedulerTest, TasksCanBeDeletedBetweenRuns)
{
    KAsyncScheduler scheduler;
    scheduler.startAsGlobalOne();
    Job withdrawn;
    auto* deleted = new Job;
    for (Job* job : {&withdrawn, deleted}) {
        job->deletedByScheduler = false;
        job->again = 5;
        scheduler.addTask(job);
    }
    EXPECT_TRUE(waitFor([&] { return withdrawn.again == 4 && deleted->again == 4; }));
    EXPECT_TRUE(scheduler.deleteTask(&withdrawn));
    delete deleted;
    // The condition can't hold, so this waits the full 500 ms, past the 200 ms after which another
    // run would be due.
    waitFor([] { return false; }, 500);
    EXPECT_EQ(withdrawn.runs, 1);
}

TEST_F(KAsyncSchedulerTest, StopsItsOwnTasksOnTheGlobalPoolAndNoOthers)
{
    KThreadPool& pool = *KThreadPool::globalInstance();
    std::atomic<bool> release{false};
    std::atomic<int> blocked{0};
    const int threads = QThread::idealThreadCount();
    // Leaves one thread free: with 4 threads, 3 are blocked. The free one takes first, so second
    // and the foreign KTask stay queued.
    for (int i = 1; i < threads; ++i)
        pool.start(new KTask([&] {
            for (++blocked; !release;)
                QThread::msleep(1);
        }));
    EXPECT_TRUE(waitFor([&] { return blocked == threads - 1; }));

    KAsyncScheduler scheduler;
    scheduler.startAsGlobalOne();
    std::atomic<bool> running{false};
    std::atomic<bool> finished{false};
    std::atomic<bool> isSecondGone{false};
    Job first;
    first.deletedByScheduler = false;
    // Ends only after second is destroyed, so stop() must drop the queued second before it waits
    // for first, or it would never return. The last 20 ms expose a stop() that doesn't wait.
    first.work = [&] {
        for (running = true; !isSecondGone;)
            QThread::msleep(1);
        QThread::msleep(20);
        finished = true;
    };
    auto* second = new Job;
    QObject::connect(second, &QObject::destroyed, [&] { isSecondGone = true; });
    std::atomic<bool> foreignRan{false};
    scheduler.addTask(&first);
    EXPECT_TRUE(waitFor([&] { return running.load(); }));
    scheduler.addTask(second);
    pool.start(new KTask([&] { foreignRan = true; }));

    scheduler.stop();
    EXPECT_TRUE(finished);
    EXPECT_FALSE(scheduler.isStarted());
    EXPECT_FALSE(scheduler.addTask(&first));
    EXPECT_TRUE(waitFor([&] { return foreignRan.load(); }));
    release = true;
    // The blocking tasks use release by reference, so they have to end before it goes out of
    // scope.
    EXPECT_TRUE(waitFor([&] { return pool.isIdle(); }));
}

TEST_F(KAsyncSchedulerTest, LeavesNoTaskBehindWhenItIsDestroyed)
{
    for (const bool onGlobalPool : {true, false}) {
        auto scheduler = std::make_unique<KAsyncScheduler>();
        onGlobalPool ? scheduler->startAsGlobalOne() : scheduler->start(2, 200);
        auto* pausing = new Job;
        auto* running = new Job;
        const QPointer<Job> pausingAlive = pausing;
        const QPointer<Job> runningAlive = running;
        pausing->again = 5;
        std::atomic<bool> begun{false};
        running->work = [&begun] {
            begun = true;
            QThread::msleep(50);
        };
        scheduler->addTask(pausing);
        EXPECT_TRUE(waitFor([&] { return pausing->again == 4; }));
        scheduler->addTask(running);
        // Sleeping handles no events, so the completion, which is due in this thread, can't arrive
        // before the connection below is made.
        while (!begun)
            QThread::msleep(1);
        bool hasCompleted = false;
        QObject::connect(running, &KAsyncTask::signalRunComplete, [&] { hasCompleted = true; });

        scheduler.reset();
        EXPECT_TRUE(waitFor([&] { return !runningAlive && !pausingAlive; })) << onGlobalPool;
        EXPECT_TRUE(hasCompleted);
    }
}

// A task's owner may delete it as soon as it has run, and another object may then have its address.
TEST_F(KAsyncSchedulerTest, StoppingTakesNobodysTaskForOneThatWasDeleted)
{
    struct Stranger : corvane::KRunnable
    {
        explicit Stranger(std::atomic<bool>& ran)
            : ran(ran)
        {
            setAutoDelete(false);
        }
        void run() override { ran = true; }
        std::atomic<bool>& ran;
    };
    static_assert(sizeof(Stranger) <= sizeof(Job));
    // Both objects are built in this buffer, which gives them the same address for certain. The
    // pool must not free it, hence setAutoDelete(false) above.
    alignas(Job) char memory[sizeof(Job)];

    KThreadPool& pool = *KThreadPool::globalInstance();
    KAsyncScheduler scheduler;
    scheduler.startAsGlobalOne();
    auto* job = new (memory) Job;
    scheduler.addTask(job);
    while (!pool.isIdle())
        QThread::msleep(1);
    job->~Job();

    std::atomic<bool> release{false};
    // One blocker more than in the test above leaves no thread free, so the stranger is still
    // queued during stop(). If stop() went by the old address, it would take the stranger out and
    // ran would stay false.
    for (int i = 0; i < QThread::idealThreadCount(); ++i)
        pool.start(new KTask([&] {
            while (!release)
                QThread::msleep(1);
        }));
    std::atomic<bool> ran{false};
    auto* stranger = new (memory) Stranger(ran);
    pool.start(stranger);
    scheduler.stop();
    release = true;
    EXPECT_TRUE(waitFor([&] { return pool.isIdle(); }));
    EXPECT_TRUE(ran);
    stranger->~Stranger();
}
