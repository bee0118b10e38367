#include "runtime/threads/KThreadTaskPoster.h"

#include "runtime/threads/ThreadsAtEnd.h"

#include <QCoreApplication>

#include <algorithm>
#include <iterator>
#include <mutex>
#include <vector>

namespace {

std::mutex mutex; // for m_waiting and m_ownFlags of all posters

// Returns null after the application object was deleted, because then nothing runs on the thread any more.
QThread* mainThread()
{
    const QCoreApplication* const application = QCoreApplication::instance();
    return application ? application->thread() : nullptr;
}

// Returns false for a task that waits on another thread. Such a task deletes itself there if it is cancelled.
bool isSafeToDelete(const KThreadTask* task)
{
    const QThread* const thread = task->thread();
    return !thread || thread == QThread::currentThread() || thread->isFinished();
}

} // namespace

KThreadTaskPoster::KThreadTaskPoster(QObject* parent)
    : QObject(parent)
    , m_thread(std::make_unique<QThread>())
{
    m_thread->start();
}

KThreadTaskPoster::~KThreadTaskPoster()
{
    {
        const std::lock_guard lock(mutex);
        for (const auto& flag : qAsConst(m_ownFlags)) {
            if (const auto alive = flag.toStrongRef())
                *alive = true;
        }
    }
    m_thread->quit();
    const auto hasEnded = [this](int milliseconds) { return m_thread->wait(milliseconds); };
    // A running thread can't be deleted.
    if (!corvane::awaitThreads(hasEnded, "KThreadTaskPoster"))
        m_thread.release();
    std::vector<KThreadTask*> waiting;
    {
        const std::lock_guard lock(mutex);
        std::copy_if(m_waiting.begin(), m_waiting.end(), std::back_inserter(waiting), isSafeToDelete);
        m_waiting.clear();
    }
    // Without the lock, because what the functions hold may have a poster, too.
    qDeleteAll(waiting);
}

void KThreadTaskPoster::remember(const KThreadTask& task)
{
    const std::lock_guard lock(mutex);
    m_ownFlags.erase(
        std::remove_if(m_ownFlags.begin(), m_ownFlags.end(), [](const auto& flag) { return !flag; }),
        m_ownFlags.end());
    m_ownFlags.append(task.flag());
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postTask(KThreadTask::Function function,
                                                         const KThreadTaskLocation& location)
{
    auto* task = new KThreadTask(std::move(function), m_thread.get(), location);
    remember(*task);
    Canceller canceller = task->getCanceller();
    task->queue();
    return canceller;
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postDelayTask(KThreadTask::Function function,
                                                              int milliseconds,
                                                              const KThreadTaskLocation& location)
{
    auto* task = new KThreadTask(std::move(function), m_thread.get(), location);
    remember(*task);
    {
        const std::lock_guard lock(mutex);
        m_waiting.insert(task);
    }
    // The task's thread may be another one than the poster's.
    connect(task, &KThreadTask::delayRunBegin, this, &KThreadTaskPoster::onDelayRunBegin,
            Qt::DirectConnection);
    task->queueAfter(milliseconds);
    return task->getCanceller();
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postThreadTask(KThreadTask::Function function,
                                                               QThread* thread,
                                                               const KThreadTaskLocation& location)
{
    auto* task = new KThreadTask(std::move(function), thread, location);
    Canceller canceller = task->getCanceller();
    task->queue();
    return canceller;
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postThreadDelayTask(KThreadTask::Function function,
                                                                    int milliseconds, QThread* thread,
                                                                    const KThreadTaskLocation& location)
{
    auto* task = new KThreadTask(std::move(function), thread, location);
    task->queueAfter(milliseconds);
    return task->getCanceller();
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postMainThreadTask(KThreadTask::Function function,
                                                                   const KThreadTaskLocation& location)
{
    return postThreadTask(std::move(function), mainThread(), location);
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postMainThreadDelayTask(KThreadTask::Function function,
                                                                        int milliseconds,
                                                                        const KThreadTaskLocation& location)
{
    return postThreadDelayTask(std::move(function), milliseconds, mainThread(), location);
}

void KThreadTaskPoster::onDelayRunBegin(KThreadTask* task)
{
    const std::lock_guard lock(mutex);
    m_waiting.remove(task);
}

#include "moc_KThreadTaskPoster.cpp"
