/*
 * Counts taps that follow each other closely in time and place. tapCount is NoSequence at rest, 0
 * during the first press, and then the number of completed taps, 1 or 2. pressTimer limits how
 * long a finger may stay down, and sequenceTimer limits the pause until the next press. begin()
 * reports the second and third tap on press, while end() reports the first on release and advances
 * tapCount.
 */
#include "ui/gestures/KxTapGestureRecognizer.h"

#include "ui/gestures/GestureThresholds.h"
#include "ui/gestures/KxQtDerivedGesture.h"

#include <utility>

using Gesture = KxQtDerivedTapGesture;

QGesture* KxTapGestureRecognizer::create(QObject* target)
{
    return createFor<Gesture>(target);
}

void KxTapGestureRecognizer::reset(QGesture* state)
{
    // Skips one call, whether it comes from outside or from this class, so that the sequence
    // started at the end of begin() keeps its state.
    if (std::exchange(m_skipsNextReset, false))
        return;
    auto* const gesture = static_cast<Gesture*>(state);
    gesture->pressTimer.stop();
    gesture->sequenceTimer.stop();
    gesture->previousScreenPosition = gesture->screenPosition = QPointF();
    gesture->tapCount = Gesture::NoSequence;
    gesture->multiple = 0;
    gesture->setHotSpot(QPointF());
    KxGestureRecognizer::reset(state);
}

QGestureRecognizer::Result KxTapGestureRecognizer::recognizeGesture(QGesture* state, QObject*, QEvent* event)
{
    auto* const gesture = static_cast<Gesture*>(state);
    if (isTimeoutOf(gesture->pressTimer, event)) {
        // A first press that lasts too long isn't a tap. A later one ends the sequence quietly,
        // and its TouchEnd then finds NoSequence and is ignored.
        if (gesture->tapCount == 0)
            return CancelGesture;
        reset(gesture);
        return Ignore;
    }
    if (isTimeoutOf(gesture->sequenceTimer, event))
        return FinishGesture;
    const auto* const touch = static_cast<const QTouchEvent*>(event);
    switch (event->type()) {
    case QEvent::TouchBegin:
        return touch->touchPoints().size() == 1 ? begin(gesture, touch->touchPoints().first())
                                                : Result(CancelGesture);
    case QEvent::TouchUpdate:
        if (!gesture->pressTimer.isActive())
            return Ignore;
        if (touch->touchPoints().size() != 1)
            return CancelGesture;
        // Movement matters during the first press only. Later presses are compared with the
        // previous tap in begin().
        if (gesture->tapCount != 0 || movedBy(touch->touchPoints().first()) <= gestureTouchTriggerDistance())
            return Ignore;
        return CancelGesture;
    case QEvent::TouchEnd:
        return end(gesture);
    case QEvent::TouchCancel:
        return CancelGesture;
    default:
        return Ignore;
    }
}

QGestureRecognizer::Result KxTapGestureRecognizer::begin(KxQtDerivedTapGesture* gesture,
                                                         const QTouchEvent::TouchPoint& point)
{
    const auto startSequence = [&] {
        gesture->tapCount = 0;
        gesture->screenPosition = point.screenPos();
        gesture->setHotSpot(point.startScreenPos());
        return mayBeAndConsume();
    };
    gesture->pressTimer.start(gestureTapTimeout(), gesture);
    // The pause is over. A timeout while the finger is down would finish the sequence too early.
    gesture->sequenceTimer.stop();
    if (gesture->tapCount == Gesture::NoSequence)
        return startSequence();
    if (gesture->tapCount == 0)
        return Ignore;
    const QPointF previous = gesture->screenPosition;
    // The length is truncated before the comparison: with a limit of 20, a distance of 19.6
    // becomes 19 and still counts as the same position.
    if (int((point.screenPos() - previous).manhattanLength()) < gestureDoubleTapDistance()) {
        gesture->screenPosition = point.screenPos();
        gesture->setHotSpot(point.startScreenPos());
        gesture->multiple = gesture->tapCount == 1 ? KxTapGesture::SecondTap : KxTapGesture::ThirdTap;
        return TriggerGesture | ConsumeEventHint;
    }
    // The sequence is still running, so the distant press is reported as FarAway together with the
    // previous position. It also counts as a first press, since startSequence() sets tapCount to
    // 0.
    if (gesture->state() != Qt::GestureFinished) {
        gesture->multiple = Gesture::FarAway;
        gesture->previousScreenPosition = previous;
        startSequence();
        return TriggerGesture | ConsumeEventHint;
    }
    reset(gesture);
    // reset() has stopped the timer that was started above, but the new press needs it.
    gesture->pressTimer.start(gestureTapTimeout(), gesture);
    m_skipsNextReset = true;
    return gesture->tapCount == Gesture::NoSequence ? startSequence() : Result(Ignore);
}

QGestureRecognizer::Result KxTapGestureRecognizer::end(KxQtDerivedTapGesture* gesture)
{
    // Must be read before the timer is stopped, because an active timer is the sign of a short
    // press.
    const bool isInTime = gesture->pressTimer.isActive();
    gesture->pressTimer.stop();
    switch (gesture->tapCount) {
    case 0:
        if (!isInTime)
            return CancelGesture;
        gesture->tapCount = 1;
        gesture->sequenceTimer.start(GestureShortTime, gesture);
        gesture->multiple = KxTapGesture::FirstTap;
        return TriggerGesture;
    case 1:
        if (!isInTime)
            return FinishGesture;
        gesture->tapCount = 2;
        gesture->sequenceTimer.start(GestureShortTime, gesture);
        return Ignore;
    case 2:
        // The third tap is the last one, so its release finishes the sequence however long the
        // press was.
        gesture->sequenceTimer.stop();
        return FinishGesture;
    default:
        return Ignore;
    }
}
