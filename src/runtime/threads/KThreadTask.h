#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QSharedPointer>

#include <atomic>
#include <functional>
#include <type_traits>

class QThread;

// The place in the source from which a task was posted, for debugging. By default, it is the place of the
// call.
struct KThreadTaskLocation
{
    KThreadTaskLocation(const char* function = __builtin_FUNCTION(), const char* file = __builtin_FILE(),
                        int line = __builtin_LINE())
        : function(function)
        , file(file)
        , line(line)
    {}

    const char* function;
    const char* file;
    int line;
};

// The function of a task. It can have an argument, which becomes true when the task is cancelled.
class KThreadTaskFunction : public std::function<void(const std::atomic_bool& cancelled)>
{
public:
    using function::function;
    KThreadTaskFunction(function other)
        : function(std::move(other))
    {}

    template<typename Callable, typename = std::enable_if_t<std::is_invocable_v<Callable&>>>
    KThreadTaskFunction(Callable callable)
        : function([callable = std::move(callable)](const std::atomic_bool&) mutable { callable(); })
    {}
};

// Cancels a task. Thread-safe.
class CORVANE_EXPORT KThreadTaskCanceller
{
public:
    KThreadTaskCanceller() = default;
    explicit KThreadTaskCanceller(QSharedPointer<std::atomic_bool> flag);
    ~KThreadTaskCanceller();
    Q_DISABLE_COPY(KThreadTaskCanceller)

    void cancel();
    // Cancels the task when this object is deleted.
    void setCancelWhenDestroy();

private:
    bool m_cancelWhenDestroy = false;
    QSharedPointer<std::atomic_bool> m_flag;
};

// Runs a posted function on its thread. Deletes itself there when the function has run or was skipped.
class KThreadTask : public QObject
{
    Q_OBJECT

public:
    using Function = KThreadTaskFunction;

    KThreadTask(Function function, QThread* thread, const KThreadTaskLocation& location);

    QSharedPointer<KThreadTaskCanceller> getCanceller() const;
    const QSharedPointer<std::atomic_bool>& flag() const { return m_flag; }

    // Queues the function in the thread's event loop, which runs it after the delay. If the thread has ended,
    // deletes the task without running it. Afterwards, only the thread can use the task.
    void queue(int milliseconds);

private Q_SLOTS:
    void runOnThread();

private:
    Function m_function;
    QSharedPointer<std::atomic_bool> m_flag;
    KThreadTaskLocation m_location;
    QThread* m_thread;
};
