/*
 * Does a task's work in run(), then reports completion through the event queue of the task's own
 * thread.
 */
#include "runtime/threads/KAsyncTask.h"

namespace corvane {

KAsyncTask::KAsyncTask()
{
    // The queued completion call still needs the object after run() has returned.
    setAutoDelete(false);
}

void KAsyncTask::onRunComplete() {}

bool KAsyncTask::needRunAgain(int& delayMilliseconds)
{
    delayMilliseconds = 0;
    return false;
}

void KAsyncTask::run()
{
    doRun();
    QMetaObject::invokeMethod(this, &KAsyncTask::_onRunCompete, Qt::QueuedConnection);
}

void KAsyncTask::_onRunCompete()
{
    onRunComplete();
    Q_EMIT signalRunComplete();
}

} // namespace corvane

#include "moc_KAsyncTask.cpp"
