#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace corvane {

class KAsyncTask;

// Runs tasks on a thread pool, and again after a delay if they request this. The application object has a
// scheduler for all parts of the program, which uses the global pool. addTask() is thread-safe; call
// everything else on the scheduler's own thread.
class CORVANE_EXPORT KAsyncScheduler : public QObject
{
    Q_OBJECT

public:
    explicit KAsyncScheduler(QObject* parent = nullptr);
    ~KAsyncScheduler() override;

    // Starts the scheduler with a thread pool of its own. Also returns true if the scheduler is already
    // running.
    virtual bool start(int maximumThreadCount, int waitMilliseconds);
    // Starts the scheduler with the global thread pool. Also returns true if the scheduler is already
    // running.
    virtual bool startAsGlobalOne();
    // Removes this scheduler's queued tasks and waits for its running ones. Other work on the pool continues.
    virtual void stop();
    virtual bool isStarted() const;

public Q_SLOTS:
    // Adds a task and takes ownership of it. If the task can't be run, returns false and leaves the ownership
    // with the caller.
    virtual bool addTask(corvane::KAsyncTask* task);
    // Removes a task that hasn't started or waits for its next run. Then it belongs to the caller. Returns
    // false if the scheduler isn't started. A running task isn't stopped, and must not be deleted before it
    // is complete.
    virtual bool deleteTask(corvane::KAsyncTask* task);

private Q_SLOTS:
    void onRunComplete();
    void onRunPendingTasks();

private:
    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace corvane
