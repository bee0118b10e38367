#pragma once

#include <functional>
#include <memory>

class QObject;

namespace corvane {
class KThreadPool;
}

// Work that an object has done for it elsewhere. The object is alive as long as its work runs: destroy this
// first of all, it waits for what has begun, and the rest isn't done. Results reach the object on its own
// thread.
class OwnedTasks
{
public:
    using Result = std::function<void()>;

    explicit OwnedTasks(QObject* owner);
    ~OwnedTasks();

    // The work answers what the owner is to do with its outcome. When the pool drops the work, as it does
    // when it is stopped, onDropped takes its place.
    void start(corvane::KThreadPool& pool, std::function<Result()> work, Result onDropped);

private:
    struct Shared;
    class Task;
    const std::shared_ptr<Shared> m_shared;
};
