#pragma once

#include "runtime/threads/KRunnable.h"

namespace corvane {

// A background job for KAsyncScheduler: works on a pool thread, completes in the thread it was created in.
// The scheduler deletes it after its last run unless canAutoDelete() says that someone else owns it.
class CORVANE_EXPORT KAsyncTask : public KRunnable
{
    Q_OBJECT

public:
    KAsyncTask();

    // The work, on a pool thread.
    virtual void doRun() = 0;
    // Follows doRun() in the task's own thread.
    virtual void onRunComplete();
    // True to be run again after the delay.
    virtual bool needRunAgain(int& delayMilliseconds);

    void run() final;

Q_SIGNALS:
    void signalRunComplete();

private Q_SLOTS:
    void _onRunCompete();
};

} // namespace corvane
