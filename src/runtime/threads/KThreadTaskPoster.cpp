/*
 * Wraps functions in KThreadTask objects and hands them to a thread's event loop. postTask() and
 * postDelayTask() use the poster's own thread, which the constructor starts, and record the flag
 * of each task. The static methods use a given thread and record nothing, so deleting a poster
 * doesn't cancel their tasks. The destructor sets the recorded flags, tells its thread to quit and
 * waits for it.
 */
#include "runtime/threads/KThreadTaskPoster.h"

#include "runtime/threads/ThreadsAtEnd.h"

#include <QCoreApplication>

#include <algorithm>
#include <mutex>

namespace {

std::mutex mutex; // for m_ownFlags of all posters

// Returns null after the application object was deleted, because then nothing runs on the thread any more.
QThread* mainThread()
{
    const QCoreApplication* const application = QCoreApplication::instance();
    return application ? application->thread() : nullptr;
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
        // Weak references are enough, because a flag that no task or canceller holds needs no
        // setting. A running function sees the change through its argument and can return early,
        // which shortens the wait below.
        for (const auto& flag : qAsConst(m_ownFlags)) {
            if (const auto alive = flag.toStrongRef())
                *alive = true;
        }
    }
    m_thread->quit();
    // One of the poster's own functions had the last reference to the poster's owner.
    if (m_thread.get() == QThread::currentThread()) {
        // A thread can't wait for its own end, so the QThread object is given up here and deleted
        // after it has finished.
        QThread* const thread = m_thread.release();
        connect(thread, &QThread::finished, thread, &QObject::deleteLater);
        return;
    }
    const auto hasEnded = [this](int milliseconds) { return m_thread->wait(milliseconds); };
    // A running thread can't be deleted.
    if (!corvane::awaitThreads(hasEnded, "KThreadTaskPoster"))
        m_thread.release();
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postTask(KThreadTask::Function function,
                                                         const KThreadTaskLocation& location)
{
    return postDelayTask(std::move(function), 0, location);
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postDelayTask(KThreadTask::Function function,
                                                              int milliseconds,
                                                              const KThreadTaskLocation& location)
{
    auto* task = new KThreadTask(std::move(function), m_thread.get(), location);
    {
        const std::lock_guard lock(mutex);
        // Forgets flags that no task or canceller holds any more, so that the list doesn't grow
        // with each post.
        m_ownFlags.erase(
            std::remove_if(m_ownFlags.begin(), m_ownFlags.end(), [](const auto& flag) { return !flag; }),
            m_ownFlags.end());
        m_ownFlags.append(task->flag());
    }
    // Must come before queue(), after which the thread may already have run and deleted the task.
    Canceller canceller = task->getCanceller();
    task->queue(milliseconds);
    return canceller;
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postThreadTask(KThreadTask::Function function,
                                                               QThread* thread,
                                                               const KThreadTaskLocation& location)
{
    return postThreadDelayTask(std::move(function), 0, thread, location);
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postThreadDelayTask(KThreadTask::Function function,
                                                                    int milliseconds, QThread* thread,
                                                                    const KThreadTaskLocation& location)
{
    auto* task = new KThreadTask(std::move(function), thread, location);
    // If the thread is null or has finished, queue() discards the task, but the caller still gets
    // a usable canceller, which then has no effect.
    Canceller canceller = task->getCanceller();
    task->queue(milliseconds);
    return canceller;
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postMainThreadTask(KThreadTask::Function function,
                                                                   const KThreadTaskLocation& location)
{
    // Without an application object, the thread is null, so the function is dropped.
    return postThreadTask(std::move(function), mainThread(), location);
}

KThreadTaskPoster::Canceller KThreadTaskPoster::postMainThreadDelayTask(KThreadTask::Function function,
                                                                        int milliseconds,
                                                                        const KThreadTaskLocation& location)
{
    return postThreadDelayTask(std::move(function), milliseconds, mainThread(), location);
}

#include "moc_KThreadTaskPoster.cpp"
