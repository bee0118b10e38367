/*
 * Turns one finger's touches into pan steps. A touch starts a timer, and the finger has to pass
 * the movement threshold before it runs out; further updates then trigger with the new position
 * and offset. A second finger or the lift finishes a pan that has triggered and cancels one that
 * hasn't. recognizeGesture keeps this state in the gesture, and reset clears it for the next
 * touch.
 */
#include "ui/gestures/KxPanGestureRecognizer.h"

#include "ui/gestures/GestureThresholds.h"
#include "ui/gestures/KxQtDerivedGesture.h"

using Gesture = KxQtDerivedPanGesture;

QGesture* KxPanGestureRecognizer::create(QObject* target)
{
    return createFor<Gesture>(target);
}

void KxPanGestureRecognizer::reset(QGesture* state)
{
    auto* const gesture = static_cast<Gesture*>(state);
    gesture->position = gesture->offset = gesture->previousOffset = QPointF();
    gesture->pressure = 0;
    gesture->timer.stop();
    gesture->isTriggered = false;
    gesture->timestamp = 0;
    gesture->setHotSpot(QPointF());
    KxGestureRecognizer::reset(state);
}

QGestureRecognizer::Result KxPanGestureRecognizer::recognizeGesture(QGesture* state, QObject* watched,
                                                                    QEvent* event)
{
    auto* const gesture = static_cast<Gesture*>(state);
    // The timer is stopped once the pan triggers, so a timeout means that the finger stayed too
    // long.
    if (isTimeoutOf(gesture->timer, event))
        return CancelGesture;
    const auto* const touch = static_cast<const QTouchEvent*>(event);
    switch (event->type()) {
    case QEvent::TouchBegin:
        gesture->setHotSpot(touch->touchPoints().first().startScreenPos());
        if (touch->touchPoints().size() > 1)
            return CancelGesture;
        gesture->timer.start(gestureTapTimeout(), gesture);
        gesture->timestamp = quint32(touch->timestamp());
        return mayBeAndConsume();
    case QEvent::TouchUpdate: {
        if (!gesture->isTriggered && !gesture->timer.isActive())
            return Ignore;
        if (touch->touchPoints().size() != 1) {
            gesture->timestamp = quint32(touch->timestamp());
            return gesture->isTriggered ? FinishGesture : CancelGesture;
        }
        const QTouchEvent::TouchPoint& point = touch->touchPoints().first();
        const QPointF offset = offsetOf(point);
        if (!gesture->isTriggered) {
            if (offset.manhattanLength() <= gestureTouchTriggerDistance())
                return MayBe;
            // Left running, it would cancel the pan in mid-movement.
            gesture->timer.stop();
            gesture->isTriggered = true;
        }
        // Has to precede the new offset. The first step goes from zero to the full offset, say 12,
        // so the distance up to the threshold isn't lost.
        gesture->previousOffset = gesture->offset;
        gesture->offset = offset;
        gesture->position = positionIn(watched, point.screenPos());
        gesture->pressure = point.pressure();
        gesture->timestamp = quint32(touch->timestamp());
        return TriggerGesture;
    }
    case QEvent::TouchEnd:
        gesture->timestamp = quint32(touch->timestamp());
        return gesture->isTriggered ? FinishGesture : CancelGesture;
    case QEvent::TouchCancel:
        return CancelGesture;
    default:
        return Ignore;
    }
}
