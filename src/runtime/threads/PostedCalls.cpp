/*
 * Runs posted calls by hand while the GUI thread can't return to its event loop, and finds a call
 * for which another thread is blocked. Both rely on Qt's private classes, so they depend on its
 * internals.
 */
#include "runtime/threads/PostedCalls.h"

#include <QApplication>
#include <QEvent>
#include <QWidget>

#include <private/qobject_p.h>
#include <private/qthread_p.h>

#include <algorithm>

namespace {

bool isBeingDeleted(const QObject* object)
{
    while (object && !QObjectPrivate::get(object)->isDeletingChildren)
        object = object->parent();
    return object;
}

// Only a blocking call borrows the arguments of the thread that waits, and has no types of its own.
bool isBlocking(QEvent* event)
{
    // Qt leaves null events in the list for those it has already taken out to send.
    if (!event || event->type() != QEvent::MetaCall)
        return false;
    auto* const call = dynamic_cast<QMetaCallEvent*>(event);
    return call && static_cast<void*>(call->types()) == call->args();
}

class CallFilter : public QObject
{
public:
    bool eventFilter(QObject* receiver, QEvent* event) override
    {
        return event->type() == QEvent::MetaCall && isBeingDeleted(receiver);
    }
};

// Qt does this only after a widget's children were deleted.
void clearPointersToDeletedWidgets()
{
    const QWidgetList widgets = QApplication::allWidgets();
    for (const QWidget* const widget : widgets) {
        constexpr int NoSharedPointer = -1;
        auto* const count = QObjectPrivate::get(widget)->sharedRefcount.loadRelaxed();
        // A count of 0 makes QPointers read as null. It is -1 unless a QSharedPointer owns the
        // widget, and any other count stays unchanged.
        if (count && isBeingDeleted(widget))
            count->strongref.testAndSetRelaxed(NoSharedPointer, 0);
    }
}

} // namespace

void corvane::runPostedCalls(QObject* receiver)
{
    clearPointersToDeletedWidgets();
    CallFilter filter;
    // The filter is a local object, so it drops calls only until this function returns. Qt deletes
    // a dropped call, which also wakes a thread that is blocked in it.
    QCoreApplication::instance()->installEventFilter(&filter);
    QCoreApplication::sendPostedEvents(receiver, QEvent::MetaCall);
}

QObject* corvane::receiverOfBlockingCall()
{
    QPostEventList& events = QThreadData::get2(QThread::currentThread())->postEventList;
    const QMutexLocker lock(&events.mutex);
    const auto first = std::find_if(events.cbegin(), events.cend(),
                                    [](const QPostEvent& posted) { return isBlocking(posted.event); });
    return first != events.cend() ? first->receiver : nullptr;
}
