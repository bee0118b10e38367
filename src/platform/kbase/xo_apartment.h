#pragma once

#include "platform/Export.h"

#include <QtCore/qglobal.h>

#include <functional>

// A place that runs tasks on threads of its own. Code that only knows apartments reaches any thread through
// one.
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

    // Accepts no more tasks and drops those that haven't begun; waitForStop() returns when the running ones
    // have ended.
    virtual void requestStop() = 0;
    virtual void waitForStop() = 0;
    virtual bool isStopRequested() const = 0;
    virtual bool isStopped() const = 0;

    // The number of the task, which grows with each one; 0 when it was refused.
    virtual quint32 post(Task task) = 0;
    virtual quint32 postDelayed(Task task, int priority, int milliseconds) = 0;
    virtual void cancel(quint32 taskNumber) = 0;

    // Runs tasks in the calling thread until the predicate holds.
    virtual bool runUntil(const Predicate& predicate) = 0;
    virtual bool wakeUp() = 0;

    // A new apartment like this one. Throws std::runtime_error where that isn't supported.
    virtual xo_apartment* fork();
    virtual xo_apartment* forkNamed(const char* name);
    virtual xo_apartment* forkThreads(int threadCount);

    static void __set_ui_sta(xo_apartment* apartment);
    static void __set_master_sta(xo_apartment* apartment);
    static void __set_current_thread_apartment(xo_apartment* apartment);
    static xo_apartment* ui_sta();
    static xo_apartment* master_sta();
    static xo_apartment* current_thread_apartment();

    // The base library's own: several threads for work in any order, and one for work in the order of
    // posting. Their threads start with the first task.
    static xo_apartment* default_mta();
    static xo_apartment* background_sta();
    // Lets default_mta() and background_sta() accept tasks again after they were stopped.
    static void __restart_background();
};
