#include "runtime/threads/PostedCalls.h"

#include <QApplication>
#include <QEvent>
#include <QWidget>

#include <private/qobject_p.h>

namespace {

class CallFilter : public QObject
{
public:
    bool eventFilter(QObject* receiver, QEvent* event) override
    {
        return event->type() == QEvent::MetaCall && corvane::isBeingDeleted(receiver);
    }
};

// Qt does this only after a widget's children were deleted.
void clearPointersToDeletedWidgets()
{
    const QWidgetList widgets = QApplication::allWidgets();
    for (const QWidget* const widget : widgets) {
        constexpr int NoSharedPointer = -1;
        auto* const count = QObjectPrivate::get(widget)->sharedRefcount.loadRelaxed();
        if (count && corvane::isBeingDeleted(widget))
            count->strongref.testAndSetRelaxed(NoSharedPointer, 0);
    }
}

} // namespace

bool corvane::isBeingDeleted(const QObject* object)
{
    while (object && !QObjectPrivate::get(object)->isDeletingChildren)
        object = object->parent();
    return object;
}

void corvane::runPostedCalls()
{
    clearPointersToDeletedWidgets();
    CallFilter filter;
    QCoreApplication::instance()->installEventFilter(&filter);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::MetaCall);
}
