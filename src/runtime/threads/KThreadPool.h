#pragma once

#include "runtime/threads/KTask.h"

#include <future>
#include <memory>
#include <type_traits>

namespace corvane {

class KNameThread;

// Runs work items on named threads. Threads are started when work arrives, and end after 30 s without work.
// Thread-safe, but the pool's own work items must not call waitForDone() or delete the pool. A work item must
// not wait for others of the same pool, because they may never begin.
//
// When a program ends, running items are finished, but those that still wait are dropped. To save when it
// ends, wait for the future of run() in closeEvent(). quit() sends no closeEvent(), so call closeAllWindows()
// instead.
//
// An object that has a pool of its own must delete it first in its destructor, because posted calls may run
// meanwhile.
class CORVANE_EXPORT KThreadPool : public QObject
{
    Q_OBJECT

public:
    // keepAliveCount is the number of threads that stay alive when they are idle. waitMilliseconds is the
    // interval at which asyncStopAndAutoDelete() looks for running items. If it is 0, waitForDone() also
    // waits without a limit when the program ends.
    KThreadPool(int maximumThreadCount, int keepAliveCount, const QString& name, int waitMilliseconds,
                QObject* parent = nullptr);
    ~KThreadPool() override;

    // Returns the process's global pool, with one thread per processor.
    static KThreadPool* globalInstance();

    // Adds a work item. If the pool is stopping, returns false and leaves the ownership with the caller.
    bool start(KRunnable* item);
    // Runs a function and returns a future with its result. If the pool is stopping or drops the call, the
    // future throws the error "broken promise".
    template<typename Callable>
    std::future<std::invoke_result_t<std::decay_t<Callable>>> run(Callable&& callable);

    // Removes an item from the queue. Returns false if it isn't queued, for example because it is running or
    // has run.
    bool deleteTask(KRunnable* item);
    // Waits until no thread runs the item.
    void waitForTask(const KRunnable* item);

    // Drops queued items, waits for running ones, and joins all threads. On the GUI thread, runs posted
    // calls meanwhile if items wait for them. A blocking call can then overtake queued calls for other
    // objects, so use one object for both if their order matters. When the program ends, items that run
    // longer than 30 s are left running. See awaitThreads(). The pool can be used again afterwards.
    void waitForDone();
    // Drops queued items and rejects new ones. The pool deletes itself when the running items have ended.
    void asyncStopAndAutoDelete();

    bool hasTasks() const;
    bool isIdle() const;
    // Returns the number of threads that run a work item.
    int activeThreadCount() const;

Q_SIGNALS:
    // Never emitted. Programs connect to it.
    void signalAllTasksFinished();
    // Never emitted. Programs connect to it.
    void signalNoWaitingTask();

private Q_SLOTS:
    void onThreadFinished();
    void onCheckThreadFinished();

private:
    void checkThreadFinished();

    struct Private;
    const std::shared_ptr<Private> d; // shared with the threads, which can exist longer than the pool
};

template<typename Callable>
std::future<std::invoke_result_t<std::decay_t<Callable>>> KThreadPool::run(Callable&& callable)
{
    using Result = std::invoke_result_t<std::decay_t<Callable>>;
    auto call = std::make_shared<std::packaged_task<Result()>>(std::forward<Callable>(callable));
    auto future = call->get_future();
    auto task = std::make_unique<KTask>([call = std::move(call)] { (*call)(); });
    if (start(task.get()))
        task.release();
    return future;
}

} // namespace corvane
