#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace corvane {

class KAsyncTask;

// Runs background jobs on a thread pool and, when they ask for it, runs them again after a delay. Programs
// use the application object's, which works on the process's global pool. Tasks may be added from any thread;
// everything else belongs to the scheduler's own.
class CORVANE_EXPORT KAsyncScheduler : public QObject
{
    Q_OBJECT

public:
    explicit KAsyncScheduler(QObject* parent = nullptr);
    ~KAsyncScheduler() override;

    // Either makes the scheduler usable, on a pool of its own or on the global one; true also when it already
    // was.
    virtual bool start(int maximumThreadCount, int waitMilliseconds);
    virtual bool startAsGlobalOne();
    // Withdraws this scheduler's queued tasks and waits for its running ones; other work on the pool goes on.
    virtual void stop();
    virtual bool isStarted() const;

public Q_SLOTS:
    // False, and the task stays with the caller, when it can't be run.
    virtual bool addTask(corvane::KAsyncTask* task);
    // Withdraws a task that hasn't started or waits to be run again; it then belongs to the caller. A running
    // task finishes, and nobody may delete it before its completion.
    virtual bool deleteTask(corvane::KAsyncTask* task);

private Q_SLOTS:
    void onRunComplete();
    void onRunPendingTasks();

private:
    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace corvane
