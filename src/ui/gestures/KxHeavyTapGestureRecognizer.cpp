/*
 * Sorts a still finger by a single timer that starts when it touches. If the timer runs out first,
 * the gesture triggers as held and the later lift finishes it; a lift before that finishes it at
 * once as lifted early. Movement beyond the threshold or a second finger cancels it. The state
 * between events is kept in the gesture object.
 */
#include "ui/gestures/KxHeavyTapGestureRecognizer.h"

#include "ui/gestures/GestureThresholds.h"
#include "ui/gestures/KxQtDerivedGesture.h"

using Gesture = KxQtDerivedHeavyTapGesture;

QGesture* KxHeavyTapGestureRecognizer::create(QObject* target)
{
    return createFor<Gesture>(target);
}

void KxHeavyTapGestureRecognizer::reset(QGesture* state)
{
    auto* const gesture = static_cast<Gesture*>(state);
    gesture->timer.stop();
    gesture->triggerType = KxHeavyTapGesture::NotTriggered;
    gesture->screenPosition = QPointF();
    gesture->setHotSpot(QPointF());
    KxGestureRecognizer::reset(state);
}

QGestureRecognizer::Result KxHeavyTapGestureRecognizer::recognizeGesture(QGesture* state, QObject*,
                                                                         QEvent* event)
{
    auto* const gesture = static_cast<Gesture*>(state);
    if (isTimeoutOf(gesture->timer, event)) {
        gesture->triggerType = KxHeavyTapGesture::Held;
        return TriggerGesture;
    }
    const auto* const touch = static_cast<const QTouchEvent*>(event);
    switch (event->type()) {
    case QEvent::TouchBegin: {
        if (touch->touchPoints().size() != 1)
            return CancelGesture;
        const QTouchEvent::TouchPoint& point = touch->touchPoints().first();
        gesture->setHotSpot(point.startScreenPos());
        gesture->timer.start(GestureShortTime, gesture);
        gesture->screenPosition = point.screenPos();
        return mayBeAndConsume();
    }
    case QEvent::TouchUpdate:
        if (touch->touchPoints().size() != 1)
            return CancelGesture;
        // Adds both directions, so a move of 3 across and 4 down counts as 7, not 5.
        if (offsetOf(touch->touchPoints().first()).manhattanLength() > gestureTouchTriggerDistance()) {
            gesture->timer.stop();
            return CancelGesture;
        }
        // A held gesture has already triggered, so small movements don't report it again.
        return gesture->triggerType == KxHeavyTapGesture::Held ? Ignore : MayBe;
    case QEvent::TouchEnd:
        if (touch->touchPoints().size() != 1)
            return CancelGesture;
        if (gesture->triggerType != KxHeavyTapGesture::Held) {
            // Without a hold and without a running timer there is no press left to finish.
            if (!gesture->timer.isActive())
                return CancelGesture;
            gesture->timer.stop();
            gesture->triggerType = KxHeavyTapGesture::LiftedEarly;
        }
        return FinishGesture;
    case QEvent::TouchCancel:
        return CancelGesture;
    default:
        return Ignore;
    }
}
