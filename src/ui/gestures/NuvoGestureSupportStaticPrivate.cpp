/*
 * Keeps one touch support per widget in a hash and watches these widgets with an event filter.
 * Touch and gesture events go from there to the widget's sink, which calls the support's filter;
 * mouse events that repeat a touch are swallowed if the gestures already create them. An entry is
 * made by enter() and leaves the hash when its widget is destroyed or the application quits. The
 * lookup uses addresses, which can be reused, so an entry also has to be compared with its guarded
 * widget pointer.
 */
#include "ui/gestures/NuvoGestureSupportStaticPrivate.h"

#include "platform/PerApplication.h"
#include "ui/gestures/INuvoGestureFilter.h"
#include "ui/gestures/KxGestureSink.h"
#include "ui/gestures/NuvoGesturePrivateFilter.h"
#include "ui/gestures/TouchPress.h"

#include <QCoreApplication>
#include <QListView>

#include <utility>

using namespace NuvoGestureSupport;

NuvoGestureSupportPrivate::NuvoGestureSupportPrivate(QWidget* widget)
    : widget(widget)
    , sink(std::make_shared<KxGestureSink>(widget))
{}

NuvoGestureSupportPrivate::~NuvoGestureSupportPrivate()
{
    // The sink holds a plain pointer to the filter and is itself shared, so it could outlive this
    // object and call a deleted filter.
    sink->setFilter(nullptr);
}

bool NuvoGestureSupportPrivate::testAttribute(int attribute) const
{
    // An explicit setting wins even if it is off, so a program can turn off what is on by default.
    const auto own = attributes.constFind(attribute);
    if (own != attributes.constEnd())
        return *own;
    // In a combo box popup, the touched widget is the viewport of a QListView inside a
    // QComboBoxPrivateContainer. That class is private to Qt, so it is recognized by name.
    if (attribute == SynthesizeMouse && widget) {
        const auto* const list = qobject_cast<QListView*>(widget->parentWidget());
        const QWidget* const popup = list ? list->parentWidget() : nullptr;
        if (popup && popup->inherits("QComboBoxPrivateContainer"))
            return true;
    }
    return NuvoGestureSupportStaticPrivate::defaultAttribute(attribute);
}

NuvoGestureSupportStaticPrivate::NuvoGestureSupportStaticPrivate(QObject* application)
    : QObject(application)
{
    connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this, [this] {
        // Set before the entries are destroyed, so that enter() can't create new ones while
        // widgets are going away.
        m_isQuitting = true;
        // Moved out first, because the sinks' widgets may call this object while they are deleted.
        const auto registry = std::exchange(m_registry, {});
    });
}

NuvoGestureSupportStaticPrivate::~NuvoGestureSupportStaticPrivate() = default;

bool NuvoGestureSupportStaticPrivate::defaultAttribute(int attribute)
{
    return attribute == IgnoreHoverOnTouch || attribute == IgnoreMouseWhilePanning;
}

std::shared_ptr<NuvoGestureSupportPrivate> NuvoGestureSupportStaticPrivate::find(const QWidget* widget) const
{
    return m_registry.value(widget);
}

std::shared_ptr<NuvoGestureSupportPrivate> NuvoGestureSupportStaticPrivate::enter(QWidget* widget)
{
    const auto known = find(widget);
    // The known one is that of a deleted widget if a program had ended the connection below.
    if (m_isQuitting || (known && known->widget == QPointer<QWidget>(widget)))
        return known;
    // The filter needs a weak pointer to the support, which exists only once make_shared() has
    // returned. That is why the constructor creates the sink but not the filter.
    auto support = std::make_shared<NuvoGestureSupportPrivate>(widget);
    support->filter = std::make_shared<NuvoGesturePrivateFilter>(widget, support);
    support->sink->setFilter(support->filter.get());
    widget->installEventFilter(this);
    connect(widget, &QObject::destroyed, this, [this](const QObject* gone) {
        // Kept until the end of this function, because objects that are deleted with it send events, which
        // access the registry.
        const auto support = m_registry.take(gone);
    });
    m_registry.insert(widget, support);
    support->sink->setAutoIgnoreHoverState(support->testAttribute(IgnoreHoverOnTouch));
    return support;
}

bool NuvoGestureSupportStaticPrivate::isPressAndHoldBlocked(const QPoint& screenPosition) const
{
    // Filters may run code that adds or removes supports, so the loop uses a copy, which also
    // keeps the supports alive.
    const auto registry = m_registry;
    for (const auto& support : registry) {
        if (!support->testAttribute(ContextMenuOnHold) || !support->widget || !support->widget->isVisible())
            continue;
        const auto filters = support->filter->filters();
        // The menu that replaces the right click is created by a mouse event from a gesture.
        if (filters.empty() && !support->testAttribute(SynthesizeMouse))
            continue;
        // The return value says whether a filter answered, and result holds the answer, with
        // nonzero for blocked. The first filter that answers decides: handled with a result of 0
        // returns false without asking further widgets. The order of widgets in the hash is
        // unspecified.
        long result = 0;
        const auto blocks = [&](const INuvoGestureFilter& filter) {
            return filter.handleQuerySystemGestureStatusEvent(screenPosition, &result);
        };
        const bool isHandled = filters.empty()
                                   ? blocks(NuvoSystemPressAndHoldGestureDefaultBlocker(support->widget))
                                   : std::any_of(filters.begin(), filters.end(),
                                                 [&](const auto& filter) { return blocks(*filter); });
        if (isHandled)
            return result != 0;
    }
    return false;
}

bool NuvoGestureSupportStaticPrivate::eventFilter(QObject* watched, QEvent* event)
{
    // This copy of the shared pointer keeps the support alive if handling the event deletes the
    // widget.
    const auto support = m_registry.value(watched);
    if (!support)
        return false;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
        // Without this, a tap would click twice, once from the gesture and once from the system's
        // mouse event. Mouse events marked as synthesized by the application don't count as
        // repeats and pass.
        if (!KxGestureSink::isTouchEnabled() || !support->testAttribute(SynthesizeMouse) ||
            !perApplication<TouchPress>()->repeatsGestures(support->widget, event))
            return false;
        // Accepted as well as filtered, because Qt offers an ignored mouse event to the parent
        // widget.
        event->accept();
        return true;
    case QEvent::TouchBegin:
        // Only stops a continuing movement. Other code can still handle the touch as a mouse event.
        support->sink->processTouchEvents(event);
        return false;
    case QEvent::Gesture:
        return support->sink->processTouchEvents(event);
    default:
        return false;
    }
}
