/*
 * Moves a whole widget with the finger and lets it return. An event filter, stored in a property
 * of the widget, takes the resting position when a movement is prepared, adds the offset of each
 * scroll event to it and forgets it at the end. Events are passed on to the widget in any case.
 */
#include "ui/gestures/KWidgetScroller.h"

#include "ui/gestures/GestureTypes.h"
#include "ui/gestures/IKScroller.h"
#include "ui/gestures/KScrollEvent.h"

#include <QGestureEvent>
#include <QVariant>
#include <QWidget>

namespace {

constexpr char ScrollerProperty[] = "KWidgetScroller";

} // namespace

KWidgetScroller::KWidgetScroller(QObject* parent)
    : QObject(parent)
{}

KWidgetScroller::~KWidgetScroller() = default;

KWidgetScroller* KWidgetScroller::getWidgetScroller(const QWidget* widget)
{
    return widget ? qobject_cast<KWidgetScroller*>(widget->property(ScrollerProperty).value<QObject*>())
                  : nullptr;
}

void KWidgetScroller::grabGesture(QWidget* widget)
{
    if (!widget || getWidgetScroller(widget))
        return;
    auto* const scroller = new KWidgetScroller(widget);
    widget->installEventFilter(scroller);
    widget->setProperty(ScrollerProperty, QVariant::fromValue<QObject*>(scroller));
    widget->grabGesture(GestureTypes::Scroll);
    // The widget then reacts to Scroll instead of Pan.
    widget->ungrabGesture(GestureTypes::Pan);
}

void KWidgetScroller::ungrabGesture(QWidget* widget)
{
    if (!widget)
        return;
    if (KWidgetScroller* const scroller = getWidgetScroller(widget)) {
        // The scroller remains a child until the widget is deleted, but getWidgetScroller() no
        // longer finds it.
        widget->removeEventFilter(scroller);
        widget->setProperty(ScrollerProperty, QVariant());
    }
    widget->ungrabGesture(GestureTypes::Scroll);
}

void KWidgetScroller::setBasePos(const QPoint& position)
{
    m_basePosition = position;
    // A position set before a movement is kept by the prepare event and is valid until that
    // movement ends.
    m_hasBase = true;
}

bool KWidgetScroller::eventFilter(QObject* watched, QEvent* event)
{
    auto* const widget = qobject_cast<QWidget*>(watched);
    if (!widget)
        return false;
    switch (int(event->type())) {
    case QEvent::Gesture: {
        auto* const gestures = static_cast<QGestureEvent*>(event);
        QGesture* const gesture = gestures->gesture(GestureTypes::Scroll);
        if (!gesture)
            break;
        if (m_isAutoLower)
            widget->lower();
        gestures->accept(gesture);
        break;
    }
    case KScrollPrepareEvent::Number:
        // If a new touch catches a widget pulled from y 10 to 30, the base must stay 10. Taking
        // the current position would leave the widget displaced.
        if (!m_hasBase)
            setBasePos(widget->pos());
        // There is no content to scroll, so the record stays unset.
        event->ignore();
        break;
    case KScrollEvent::Number: {
        const auto* const scroll = static_cast<const KScrollEvent*>(event);
        if (!scroll->progress())
            break;
        const int state = scroll->progress()->state();
        // A halted movement has no way back, so the widget jumps to its base at once.
        const QPoint offset =
            state == IKScrollReport::Halted ? QPoint() : scroll->position()->offset().toPoint();
        if (m_hasBase)
            widget->move(m_basePosition + offset);
        // The next movement then starts from wherever the widget has been placed by that time.
        if (state == IKScrollReport::Ended || state == IKScrollReport::Halted)
            m_hasBase = false;
        break;
    }
    default:
        break;
    }
    return false;
}

#include "moc_KWidgetScroller.cpp"
