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

// In milliseconds. The timer for a repeated run fires this long after the task is due.
constexpr int TimerMargin = 100;

void log(const QString& text, const KAsyncTask& task)
{
    KxLoggerLite::writeInfo("corvane", text.arg(typeName(typeid(task))));
}

// Deletes the task after its completion, which may still be in its thread's queue. Without the application
// object, the GUI thread's queue isn't processed any more.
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
        QPointer<KAsyncTask> task; // its owner can delete it while it waits
        Clock::time_point due;
    };

    mutable std::mutex mutex; // guards the pool's address and the tasks that were passed to it
    KThreadPool* pool = nullptr;
    bool onGlobalPool = false;
    // The tasks, keyed by address. An owner can delete a task after its run, and another task can then have
    // the same address.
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
    // Deletes the tasks that have run but not reported it yet, and those that wait for another run.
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
    // Stored first, because the task may be complete before start() returns.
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
    // A coarse timer can fire before the task is due, and there is no other timer for this run.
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
