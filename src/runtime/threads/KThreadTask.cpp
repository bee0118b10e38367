/*
 * Carries one function to a thread's event loop and runs it there unless a shared flag is set
 * first. queue() posts the call and moves the object to the thread, where runOnThread() checks the
 * flag. Cancellers share ownership of the flag, so they may outlive the task.
 */
#include "runtime/threads/KThreadTask.h"

#include <QDeadlineTimer>
#include <QThread>
#include <QTimer>

KThreadTaskCanceller::KThreadTaskCanceller(QSharedPointer<std::atomic_bool> flag)
    : m_flag(std::move(flag))
{}

KThreadTaskCanceller::~KThreadTaskCanceller()
{
    if (m_cancelWhenDestroy)
        cancel();
}

void KThreadTaskCanceller::cancel()
{
    if (m_flag)
        *m_flag = true;
}

void KThreadTaskCanceller::setCancelWhenDestroy()
{
    m_cancelWhenDestroy = true;
}

KThreadTask::KThreadTask(Function function, QThread* thread, const KThreadTaskLocation& location)
    : m_function(std::move(function))
    , m_flag(QSharedPointer<std::atomic_bool>::create(false))
    , m_location(location)
    , m_thread(thread)
{}

QSharedPointer<KThreadTaskCanceller> KThreadTask::getCanceller() const
{
    return QSharedPointer<KThreadTaskCanceller>::create(m_flag);
}

void KThreadTask::queue(int milliseconds)
{
    if (!m_thread || m_thread->isFinished()) {
        deleteLater();
        return;
    }
    // When the thread ends, its remaining tasks are deleted.
    connect(m_thread, &QThread::finished, this, &QObject::deleteLater);
    // Fixed at the time of posting, so a busy event loop doesn't add to the delay: if a 500 ms
    // task is reached after 200 ms, the timer gets 300.
    const QDeadlineTimer begin(milliseconds);
    const auto wait = [this, begin] {
        QTimer::singleShot(int(begin.remainingTime()), this, &KThreadTask::runOnThread);
    };
    if (milliseconds > 0)
        QMetaObject::invokeMethod(this, wait, Qt::QueuedConnection);
    else
        QMetaObject::invokeMethod(this, &KThreadTask::runOnThread, Qt::QueuedConnection);
    // Also moves the pending call. Afterwards, the task can be deleted at any moment.
    moveToThread(m_thread);
}

void KThreadTask::runOnThread()
{
    // The function receives the same flag, so it can notice a cancellation while it runs.
    if (!*m_flag)
        m_function(*m_flag);
    deleteLater();
}

#include "moc_KThreadTask.cpp"
