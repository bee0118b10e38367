/*
 * Counts running work under one mutex, so that an owner can go away while a pool still holds its
 * tasks. A task's destructor posts the result, or the fallback if the work never ran, as long as
 * the owner is still set. Tasks share the state, so it outlives OwnedTasks.
 */
#include "runtime/threads/OwnedTasks.h"

#include "runtime/threads/KThreadPool.h"

#include <QObject>

#include <condition_variable>
#include <mutex>

struct OwnedTasks::Shared
{
    std::mutex mutex;
    std::condition_variable ended;
    QObject* owner = nullptr; // null if it doesn't want results any more
    int running = 0;
};

// Counts as running until it is deleted.
class OwnedTasks::Task
{
public:
    Task(std::shared_ptr<Shared> shared, std::function<Result()> work, Result onDropped)
        : m_shared(std::move(shared))
        , m_work(std::move(work))
        , m_result(std::move(onDropped))
    {}
    ~Task()
    {
        // Destroyed before the count drops, so that objects captured by running work are gone
        // before ~OwnedTasks() returns.
        m_work = {};
        const std::lock_guard lock(m_shared->mutex);
        if (m_shared->owner && m_result)
            QMetaObject::invokeMethod(m_shared->owner, m_result, Qt::QueuedConnection);
        m_result = {};
        if (m_hasBegun) {
            --m_shared->running;
            m_shared->ended.notify_all();
        }
    }
    Task(const Task&) = delete;
    Task& operator=(const Task&) = delete;

    void run()
    {
        {
            const std::lock_guard lock(m_shared->mutex);
            // Checked and counted under one lock, so ~OwnedTasks() either waits for this task or
            // keeps it from starting.
            if (!m_shared->owner)
                return;
            m_hasBegun = true;
            ++m_shared->running;
        }
        m_result = m_work();
    }

private:
    const std::shared_ptr<Shared> m_shared;
    std::function<Result()> m_work;
    Result m_result;
    bool m_hasBegun = false;
};

OwnedTasks::OwnedTasks(QObject* owner)
    : m_shared(std::make_shared<Shared>())
{
    m_shared->owner = owner;
}

OwnedTasks::~OwnedTasks()
{
    std::unique_lock lock(m_shared->mutex);
    m_shared->owner = nullptr;
    m_shared->ended.wait(lock, [this] { return m_shared->running == 0; });
}

void OwnedTasks::start(corvane::KThreadPool& pool, std::function<Result()> work, Result onDropped)
{
    pool.run([task = std::make_shared<Task>(m_shared, std::move(work), std::move(onDropped))]() mutable {
        task->run();
        // Ends the task now and not when the pool destroys the lambda, because ~OwnedTasks() may
        // be waiting for it.
        task.reset();
    });
}
