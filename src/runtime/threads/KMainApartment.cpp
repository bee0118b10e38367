/*
 * Posts functions to the application object's thread, processes events until a condition holds,
 * and installs and stops apartments. runUntil() sleeps while no events arrive, so a condition that
 * changes without an event isn't noticed; wakeUp() posts an empty call for this case. At the end,
 * the background apartments are first asked to stop, then polled, and finally joined with
 * waitForStop().
 */
#include "runtime/threads/KMainApartment.h"

#include "runtime/threads/ThreadsAtEnd.h"

#include <QCoreApplication>
#include <QEventLoop>
#include <QThread>
#include <QTimer>

#include <algorithm>
#include <atomic>

namespace {

// Atomic, so that posts from several threads get different numbers. The first post returns 1.
std::atomic<quint32> apartmentTaskCounter{0};

} // namespace

bool KMainApartment::postCall(QObject* context, Task task, Qt::ConnectionType type)
{
    return context && QMetaObject::invokeMethod(context, std::move(task), type);
}

quint32 KMainApartment::post(Task task)
{
    postCall(QCoreApplication::instance(), std::move(task), Qt::QueuedConnection);
    return ++apartmentTaskCounter;
}

// The second parameter is ignored. The delay begins when the GUI thread handles the post: with 50
// ms and a thread that is busy for 200 ms, the task runs after about 250 ms.
quint32 KMainApartment::postDelayed(Task task, int, int milliseconds)
{
    if (milliseconds <= 0)
        return post(std::move(task));
    // The timer is created on the GUI thread.
    return post([task = std::move(task), milliseconds] { QTimer::singleShot(milliseconds, task); });
}

bool KMainApartment::runUntil(const Predicate& predicate)
{
    QEventLoop loop;
    // If the condition already holds, no event is processed. User input isn't lost, but stays
    // queued until a later loop accepts it.
    while (!predicate())
        loop.processEvents(QEventLoop::ExcludeUserInputEvents | QEventLoop::WaitForMoreEvents);
    return true;
}

bool KMainApartment::wakeUp()
{
    return postCall(
        QCoreApplication::instance(), [] {}, Qt::QueuedConnection);
}

KMainApartment* mainApartment()
{
    static KMainApartment apartment;
    return &apartment;
}

void installMainApartment(xo_apartment* apartment)
{
    xo_apartment::__set_ui_sta(apartment);
    xo_apartment::__set_master_sta(apartment);
    xo_apartment::__set_current_thread_apartment(apartment);
    xo_apartment::__restart_background();
}

void stopBackgroundApartments()
{
    xo_apartment* const apartments[] = {xo_apartment::default_mta(), xo_apartment::background_sta()};
    // Both are asked before either is waited for, so they can stop at the same time.
    for (xo_apartment* apartment : apartments)
        apartment->requestStop();
    const auto haveStopped = [&apartments](int) {
        const bool isStopped = std::all_of(std::begin(apartments), std::end(apartments),
                                           [](const xo_apartment* next) { return next->isStopped(); });
        if (!isStopped)
            QThread::msleep(1);
        return isStopped;
    };
    // On failure an apartment may still be running, and waitForStop() could block on it.
    if (!corvane::awaitThreads(haveStopped, "background apartments"))
        return;
    for (xo_apartment* apartment : apartments)
        apartment->waitForStop();
}
