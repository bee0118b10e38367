/*
 * Turns a touch into a drag if a single finger first rests and then moves. The phase goes from
 * Waiting to Held when the timer ends, and to Dragging once the finger has left the trigger
 * distance. From then on, each update with one finger triggers the gesture until the finger is
 * lifted. The progress is kept in the gesture object, so the recognizer itself holds nothing
 * between events.
 */
#include "ui/gestures/KxDragGestureRecognizer.h"

#include "ui/gestures/GestureThresholds.h"
#include "ui/gestures/KxQtDerivedGesture.h"

using Gesture = KxQtDerivedDragGesture;

QGesture* KxDragGestureRecognizer::create(QObject* target)
{
    return createFor<Gesture>(target);
}

// Leaves the cool-down running, because it has to outlast a reset to hold back the touch that
// follows a drag.
void KxDragGestureRecognizer::reset(QGesture* state)
{
    auto* const gesture = static_cast<Gesture*>(state);
    gesture->previousOffset = gesture->offset = gesture->position = QPointF();
    gesture->holdTimer.stop();
    gesture->phase = Gesture::Waiting;
    gesture->timestamp = 0;
    gesture->setHotSpot(QPointF());
    KxGestureRecognizer::reset(state);
}

QGestureRecognizer::Result KxDragGestureRecognizer::recognizeGesture(QGesture* state, QObject* watched,
                                                                     QEvent* event)
{
    auto* const gesture = static_cast<Gesture*>(state);
    if (isTimeoutOf(gesture->holdTimer, event)) {
        gesture->phase = Gesture::Held;
        return MayBe;
    }
    const auto* const touch = static_cast<const QTouchEvent*>(event);
    switch (event->type()) {
    case QEvent::TouchBegin: {
        if (!gesture->coolDown.hasExpired())
            return Ignore;
        if (touch->touchPoints().size() != 1)
            return CancelGesture;
        reset(gesture);
        const QTouchEvent::TouchPoint& point = touch->touchPoints().first();
        gesture->position = positionIn(watched, point.screenPos());
        gesture->setHotSpot(point.startScreenPos());
        // The timeout comes back to recognizeGesture() as a timer event, which moves the gesture
        // to Held.
        gesture->holdTimer.start(gestureTapTimeout(), gesture);
        gesture->timestamp = quint32(touch->timestamp());
        return mayBeAndConsume();
    }
    case QEvent::TouchUpdate: {
        if (touch->touchPoints().size() != 1)
            return CancelGesture;
        const QTouchEvent::TouchPoint& point = touch->touchPoints().first();
        const int moved = movedBy(point);
        // With a trigger distance of 10, a movement of 10 cancels while Waiting, but once Held,
        // the drag only begins at 11.
        if (gesture->phase == Gesture::Waiting)
            return moved >= gestureTouchTriggerDistance() ? CancelGesture : MayBe;
        if (gesture->phase == Gesture::Held && moved <= gestureTouchTriggerDistance())
            return MayBe;
        gesture->position = positionIn(watched, point.screenPos());
        // Both offsets are zero before the first trigger, so the first step covers the whole
        // movement since the touch began.
        gesture->previousOffset = gesture->offset;
        gesture->offset = offsetOf(point);
        gesture->phase = Gesture::Dragging;
        gesture->timestamp = quint32(touch->timestamp());
        return TriggerGesture;
    }
    case QEvent::TouchEnd:
        if (gesture->phase != Gesture::Dragging)
            return CancelGesture;
        gesture->coolDown.setRemainingTime(GestureShortTime);
        gesture->timestamp = quint32(touch->timestamp());
        return FinishGesture;
    case QEvent::TouchCancel:
        return CancelGesture;
    default:
        return Ignore;
    }
}
