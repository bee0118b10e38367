#pragma once

#include "platform/Export.h"

#include <QtCore/qglobal.h>

#include <functional>

// Runs tasks on certain threads. Code can pass work to any thread through this interface.
class CORVANE_EXPORT xo_apartment
{
public:
    using Task = std::function<void()>;
    using Predicate = std::function<bool()>;

    virtual ~xo_apartment() = default;

    virtual const char* name() const = 0;
    virtual int kind() const = 0;
    virtual int threadCount() const = 0;
    virtual bool isSingleThreaded() const = 0;

    // Rejects further tasks and drops those that haven't begun. waitForStop() returns when the running tasks
    // have ended.
    virtual void requestStop() = 0;
    virtual void waitForStop() = 0;
    virtual bool isStopRequested() const = 0;
    virtual bool isStopped() const = 0;

    // Returns the number of the task, which increases with each task, or 0 if the task was rejected.
    virtual quint32 post(Task task) = 0;
    virtual quint32 postDelayed(Task task, int priority, int milliseconds) = 0;
    virtual void cancel(quint32 taskNumber) = 0;

    // Runs tasks on the calling thread until `predicate` returns true.
    virtual bool runUntil(const Predicate& predicate) = 0;
    virtual bool wakeUp() = 0;

    // Returns a new apartment of the same kind. If that isn't supported, throws std::runtime_error.
    virtual xo_apartment* fork();
    virtual xo_apartment* forkNamed(const char* name);
    virtual xo_apartment* forkThreads(int threadCount);

    static void __set_ui_sta(xo_apartment* apartment);
    static void __set_master_sta(xo_apartment* apartment);
    static void __set_current_thread_apartment(xo_apartment* apartment);
    static xo_apartment* ui_sta();
    static xo_apartment* master_sta();
    static xo_apartment* current_thread_apartment();

    // Returns the library's apartment with several threads, which run tasks in any order. The threads are
    // started by the first task.
    static xo_apartment* default_mta();
    // Returns the library's apartment with one thread, which runs tasks in the order in which they were
    // posted.
    static xo_apartment* background_sta();
    // Lets default_mta() and background_sta() accept tasks again after they were stopped.
    static void __restart_background();
};
