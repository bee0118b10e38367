#pragma once

#include "runtime/threads/KTask.h"

#include <future>
#include <memory>
#include <type_traits>

namespace corvane {

class KNameThread;

// Runs work items on named threads, which it starts as work arrives and which end after 30 s without any.
// Thread-safe, but none of the pool's own work items may drain or destroy it.
class CORVANE_EXPORT KThreadPool : public QObject
{
    Q_OBJECT

public:
    // keepAliveCount idle threads never end. waitMilliseconds is how long a drain waits for running items
    // once the program ends, and before it writes to the log; 0 is without limit.
    KThreadPool(int maximumThreadCount, int keepAliveCount, const QString& name, int waitMilliseconds,
                QObject* parent = nullptr);
    ~KThreadPool() override;

    // The pool of the whole process, with a thread per processor.
    static KThreadPool* globalInstance();

    // False, and the item stays with the caller, when the pool is stopping.
    bool start(KRunnable* item);
    // The future reports a broken promise when the pool was stopping or dropped the call.
    template<typename Callable>
    std::future<std::invoke_result_t<std::decay_t<Callable>>> run(Callable&& callable);

    // Takes the item out of the queue; false when it isn't there, perhaps because it is running or has run.
    bool deleteTask(KRunnable* item);
    // Returns once no thread runs the item.
    void waitForTask(const KRunnable* item);

    // Drops what is queued, lets running items finish and joins every thread. Runs the GUI thread's posted
    // calls meanwhile if called there. Leaves items running that outlast the wait time when the program ends;
    // see awaitThreads(). The pool can be used again afterwards.
    void waitForDone();
    // Drops what is queued and accepts nothing more; the pool deletes itself once the running items have
    // finished.
    void asyncStopAndAutoDelete();

    bool hasTasks() const;
    bool isIdle() const;
    // How many threads run a work item.
    int activeThreadCount() const;

Q_SIGNALS:
    // For programs that connect to them; the pool itself emits neither.
    void signalAllTasksFinished();
    void signalNoWaitingTask();

private Q_SLOTS:
    void onThreadFinished();
    void onCheckThreadFinished();

private:
    void checkThreadFinished();

    struct Private;
    const std::shared_ptr<Private> d; // shared with the threads, which may outlive the pool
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
