#include "runtime/threads/KAsyncScheduler.h"

#include "runtime/KxLoggerLite.h"
#include "runtime/TypeName.h"
#include "runtime/threads/KAsyncTask.h"
#include "runtime/threads/KThreadPool.h"

#include <QCoreApplication>
#include <QPointer>
#include <QThread>
#include <QTimer>

#include <chrono>
#include <mutex>
#include <unordered_map>

namespace corvane {

namespace {

using Clock = std::chrono::steady_clock;

// The timer of a re-run fires this much after its task is due.
constexpr int TimerMargin = 100;

void log(const QString& text, const KAsyncTask& task)
{
    KxLoggerLite::writeInfo("corvane", text.arg(typeName(typeid(task))));
}

// Comes after the completion that a task's thread may still have in its queue. Without the application object
// the main thread's queue is never read again.
void finish(KAsyncTask& task)
{
    if (!task.canAutoDelete())
        return;
    if (!QCoreApplication::instance() && task.thread() == QThread::currentThread())
        delete &task;
    else
        task.deleteLater();
}

} // namespace

struct KAsyncScheduler::Private
{
    struct PendingRun
    {
        QPointer<KAsyncTask> task; // its owner may delete it while it waits
        Clock::time_point due;
    };

    mutable std::mutex mutex; // guards the pool's address and the tasks it was given
    KThreadPool* pool = nullptr;
    bool onGlobalPool = false;
    // By address. Its owner may have deleted a task that has run, and another may lie in its place.
    std::unordered_map<KAsyncTask*, QPointer<KAsyncTask>> handedOver;

    std::vector<PendingRun> pendingRuns;
};

KAsyncScheduler::KAsyncScheduler(QObject* parent)
    : QObject(parent)
    , d(new Private)
{}

KAsyncScheduler::~KAsyncScheduler()
{
    KAsyncScheduler::stop();
    // Nobody else would delete those that have run and couldn't report it yet, or that wait to be run again.
    for (const auto& [address, task] : d->handedOver) {
        if (task)
            finish(*task);
    }
    for (const auto& run : d->pendingRuns) {
        if (run.task)
            finish(*run.task);
    }
}

bool KAsyncScheduler::start(int maximumThreadCount, int waitMilliseconds)
{
    const std::lock_guard lock(d->mutex);
    if (!d->pool) {
        d->pool =
            new KThreadPool(maximumThreadCount, 0, QStringLiteral("KAsyncScheduler"), waitMilliseconds, this);
        d->onGlobalPool = false;
    }
    return true;
}

bool KAsyncScheduler::startAsGlobalOne()
{
    const std::lock_guard lock(d->mutex);
    if (!d->pool) {
        d->pool = KThreadPool::globalInstance();
        d->onGlobalPool = true;
    }
    return true;
}

void KAsyncScheduler::stop()
{
    std::unique_lock lock(d->mutex);
    KThreadPool* pool = std::exchange(d->pool, nullptr);
    const auto tasks = d->handedOver;
    lock.unlock();
    if (!pool)
        return;
    if (!d->onGlobalPool) {
        delete pool;
        return;
    }

    std::vector<KAsyncTask*> started;
    for (const auto& [address, task] : tasks) {
        if (!task)
            continue;
        if (!pool->deleteTask(task))
            started.push_back(task);
        else if (task->canAutoDelete())
            delete task;
    }
    for (const KAsyncTask* task : started)
        pool->waitForTask(task);
}

bool KAsyncScheduler::isStarted() const
{
    const std::lock_guard lock(d->mutex);
    return d->pool;
}

bool KAsyncScheduler::addTask(KAsyncTask* task)
{
    const std::lock_guard lock(d->mutex);
    if (!d->pool || !task)
        return false;
    log(QStringLiteral("KAsyncScheduler_addTask_%1 --->"), *task);
    disconnect(task, nullptr, this, nullptr);
    connect(task, &KAsyncTask::signalRunComplete, this, &KAsyncScheduler::onRunComplete);
    // Noted first: the task may have completed before start() returns.
    d->handedOver[task] = task;
    const bool accepted = d->pool->start(task);
    if (!accepted)
        d->handedOver.erase(task);
    return accepted;
}

bool KAsyncScheduler::deleteTask(KAsyncTask* task)
{
    const std::lock_guard lock(d->mutex);
    if (!d->pool || !task)
        return false;
    if (d->pool->deleteTask(task))
        d->handedOver.erase(task);
    auto& runs = d->pendingRuns;
    runs.erase(std::remove_if(runs.begin(), runs.end(), [task](const auto& run) { return run.task == task; }),
               runs.end());
    return true;
}

void KAsyncScheduler::onRunComplete()
{
    auto* task = qobject_cast<KAsyncTask*>(sender());
    if (!task)
        return;
    {
        const std::lock_guard lock(d->mutex);
        d->handedOver.erase(task);
    }
    log(QStringLiteral("KAsyncScheduler_onRunComplete_%1 <---"), *task);

    int delay = 0;
    if (!task->needRunAgain(delay)) {
        finish(*task);
        return;
    }
    d->pendingRuns.push_back({task, Clock::now() + std::chrono::milliseconds(delay)});
    // A coarse timer may come before a distant due time, and no other would look at this run again.
    QTimer::singleShot(delay + TimerMargin, Qt::PreciseTimer, this, &KAsyncScheduler::onRunPendingTasks);
}

void KAsyncScheduler::onRunPendingTasks()
{
    const auto now = Clock::now();
    auto& runs = d->pendingRuns;
    const auto firstDue =
        std::stable_partition(runs.begin(), runs.end(), [now](const auto& run) { return run.due > now; });
    const std::vector<Private::PendingRun> due(firstDue, runs.end());
    runs.erase(firstDue, runs.end());
    for (const auto& run : due) {
        if (run.task && !addTask(run.task))
            finish(*run.task);
    }
}

} // namespace corvane

#include "moc_KAsyncScheduler.cpp"
