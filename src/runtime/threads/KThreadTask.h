#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QSharedPointer>

#include <atomic>
#include <functional>
#include <type_traits>

class QThread;

// Where a task was posted from, for whoever debugs it. Callers needn't name it: left out, it is the place of
// the call.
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

// What a task runs. It may take its flag and look at it from time to time: it is true once the task is
// cancelled. Functions without arguments will do too.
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

// Cancels one task. Works from any thread.
class CORVANE_EXPORT KThreadTaskCanceller
{
public:
    KThreadTaskCanceller() = default;
    explicit KThreadTaskCanceller(QSharedPointer<std::atomic_bool> flag);
    ~KThreadTaskCanceller();
    Q_DISABLE_COPY(KThreadTaskCanceller)

    void cancel();
    // The task is cancelled when the last one lets go of this canceller.
    void setCancelWhenDestroy();

private:
    bool m_cancelWhenDestroy = false;
    QSharedPointer<std::atomic_bool> m_flag;
};

// One posted function on its way to its thread. Deletes itself there after the function has run or was
// skipped.
class KThreadTask : public QObject
{
    Q_OBJECT

public:
    using Function = KThreadTaskFunction;

    KThreadTask(Function function, QThread* thread, const KThreadTaskLocation& location);

    QSharedPointer<KThreadTaskCanceller> getCanceller() const;
    const QSharedPointer<std::atomic_bool>& flag() const { return m_flag; }

    // The thread's event loop runs the function; when it has ended already, the task is deleted unrun.
    void queue();
    void queueAfter(int milliseconds);

Q_SIGNALS:
    void delayRunBegin(KThreadTask* task);

private Q_SLOTS:
    void onDelayRun();
    void runOnThread();

private:
    Function m_function;
    QSharedPointer<std::atomic_bool> m_flag;
    KThreadTaskLocation m_location;
    QThread* m_thread;
};
