#pragma once

#include "runtime/threads/KRunnable.h"

namespace corvane {

// A task for KAsyncScheduler. It runs on a thread of the pool and completes on the thread that has created
// it. The scheduler deletes it after its last run, unless canAutoDelete() returns false.
class CORVANE_EXPORT KAsyncTask : public KRunnable
{
    Q_OBJECT

public:
    KAsyncTask();

    // Called on a thread of the pool. Does the work.
    virtual void doRun() = 0;
    // Called on the task's own thread after doRun().
    virtual void onRunComplete();
    // Called after each run. Return true to run the task again after the delay.
    virtual bool needRunAgain(int& delayMilliseconds);

    void run() final;

Q_SIGNALS:
    void signalRunComplete();

private Q_SLOTS:
    void _onRunCompete();
};

} // namespace corvane
