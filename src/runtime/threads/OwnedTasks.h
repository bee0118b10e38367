#pragma once

#include <functional>
#include <memory>

class QObject;

namespace corvane {
class KThreadPool;
}

// Runs work for an object on other threads. The owner must delete this member first: the destructor waits for
// running work and drops the rest, so the owner exists while its work runs. Results are passed to the owner
// on its own thread.
class OwnedTasks
{
public:
    using Result = std::function<void()>;

    explicit OwnedTasks(QObject* owner);
    ~OwnedTasks();

    // Runs `work` on the pool. `work` returns a function that is then called on the owner's thread. If the
    // pool drops `work`, onDropped is called instead.
    void start(corvane::KThreadPool& pool, std::function<Result()> work, Result onDropped);

private:
    struct Shared;
    class Task;
    const std::shared_ptr<Shared> m_shared;
};
