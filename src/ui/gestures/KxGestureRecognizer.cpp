/*
 * Filters and cleans up what Qt passes to the library's recognizers, so that each touch is handled
 * once. recognize() is the single entry: it skips events that will come again, leaves the decision
 * to recognizeGesture(), and adjusts the result. The helpers measure on the screen and convert to
 * the widget only where needed.
 */
#include "ui/gestures/KxGestureRecognizer.h"

#include <QBasicTimer>
#include <QTimerEvent>
#include <QWindow>

namespace {

// Returns whether Qt will send the event again. It sends touches of a top-level widget twice: to the window,
// then to the widget. A popup only gets the window's.
bool isSeenAgainLater(const QEvent* event)
{
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel: {
        const auto* const touch = static_cast<const QTouchEvent*>(event);
        const bool isWidgets = touch->target() && touch->target()->isWidgetType();
        return !isWidgets && !(touch->window() && touch->window()->type() == Qt::Popup);
    }
    default:
        return false;
    }
}

} // namespace

QGestureRecognizer::Result KxGestureRecognizer::recognize(QGesture* gesture, QObject* watched, QEvent* event)
{
    if (isSeenAgainLater(event))
        return Ignore;
    Result result = recognizeGesture(gesture, watched, event);
    // Removes the hint that mayBeAndConsume() adds; with it, Qt would keep the touch from the
    // widget.
    result.setFlag(ConsumeEventHint, false);
    return result;
}

bool KxGestureRecognizer::isTimeoutOf(QBasicTimer& timer, const QEvent* event)
{
    if (event->type() != QEvent::Timer || !timer.isActive() ||
        static_cast<const QTimerEvent*>(event)->timerId() != timer.timerId())
        return false;
    // A QBasicTimer repeats until it is stopped, but a recognizer expects one timeout.
    timer.stop();
    return true;
}

QPointF KxGestureRecognizer::positionIn(const QObject* watched, const QPointF& screenPosition)
{
    // Subtracting the widget's origin keeps fractions: with the widget at (100, 50), (130.5, 60)
    // becomes (30.5, 10). For other objects, the position stays relative to the screen.
    const auto* const widget = qobject_cast<const QWidget*>(watched);
    return widget ? screenPosition - widget->mapToGlobal(QPoint()) : screenPosition;
}

int KxGestureRecognizer::movedBy(const QTouchEvent::TouchPoint& point)
{
    // Rounds each part before adding them, so an offset of (2.6, -3.2) becomes (3, -3) and gives
    // 6.
    return offsetOf(point).toPoint().manhattanLength();
}
