#pragma once

#include "platform/kbase/xo_apartment.h"

#include <Qt>

class QObject;

// The apartment of the GUI thread: tasks go through the event loop of the application object, from any
// thread. It lives as long as the process; a task posted without an application object has nowhere to run.
class CORVANE_EXPORT KMainApartment : public xo_apartment
{
public:
    const char* name() const override { return "KMainApartment"; }
    int kind() const override { return 5; }
    int threadCount() const override { return 1; }
    bool isSingleThreaded() const override { return true; }

    // The event loop isn't this apartment's to stop.
    void requestStop() override {}
    void waitForStop() override {}
    bool isStopRequested() const override { return false; }
    bool isStopped() const override { return false; }

    quint32 post(Task task) override;
    quint32 postDelayed(Task task, int priority, int milliseconds) override;
    void cancel(quint32) override {}

    bool runUntil(const Predicate& predicate) override;
    bool wakeUp() override;

    static bool postCall(QObject* context, Task task, Qt::ConnectionType type);
};

CORVANE_EXPORT KMainApartment* mainApartment();
// Makes the apartment the process's one of the user interface, the master's and that of the calling thread.
// The base library's own apartments accept tasks again if they were stopped.
CORVANE_EXPORT void installMainApartment(xo_apartment* apartment);
// Stops the base library's own apartments and waits for their running tasks; see corvane::awaitThreads().
CORVANE_EXPORT void stopBackgroundApartments();
