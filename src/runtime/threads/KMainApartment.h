#pragma once

#include "platform/kbase/xo_apartment.h"

#include <Qt>

class QObject;

// Runs tasks on the GUI thread, through the application object's event loop. Thread-safe. Exists until the
// process ends. Tasks that are posted without an application object are never run.
class CORVANE_EXPORT KMainApartment : public xo_apartment
{
public:
    const char* name() const override { return "KMainApartment"; }
    int kind() const override { return 5; }
    int threadCount() const override { return 1; }
    bool isSingleThreaded() const override { return true; }

    // Does nothing, because the event loop doesn't belong to this apartment.
    void requestStop() override {}
    void waitForStop() override {}
    bool isStopRequested() const override { return false; }
    bool isStopped() const override { return false; }

    quint32 post(Task task) override;
    quint32 postDelayed(Task task, int priority, int milliseconds) override;
    void cancel(quint32) override {}

    bool runUntil(const Predicate& predicate) override;
    bool wakeUp() override;

    // Calls `task` on the thread of `context`. Returns false if `context` is null.
    static bool postCall(QObject* context, Task task, Qt::ConnectionType type);
};

CORVANE_EXPORT KMainApartment* mainApartment();
// Uses the apartment as that of the user interface, as the master, and for the calling thread. If the
// library's own apartments were stopped, they accept tasks again.
CORVANE_EXPORT void installMainApartment(xo_apartment* apartment);
// Stops the library's own apartments and waits for their running tasks, see corvane::awaitThreads().
CORVANE_EXPORT void stopBackgroundApartments();
