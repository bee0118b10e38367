/*
 * Follows the fingers on a widget and decides what a pair of them does. The gesture waits until
 * one of two fingers leaves its slack; setBaseline then makes the current positions the start,
 * follow updates the values with later events, and the first clear change of distance or centre
 * settles the type. Until then byDecision keeps the gesture from triggering. It is coordinated
 * with scrolling through events: ScrollBegan and ScrollDragging come from the scroll recognizer,
 * and PinchZooms goes out to it.
 */
#include "ui/gestures/KxPinchGestureRecognizer.h"

#include "platform/krt/KCommonEvent.h"
#include "ui/gestures/GestureThresholds.h"
#include "ui/gestures/GestureTypes.h"
#include "ui/gestures/KxQtDerivedGesture.h"

#include <QCoreApplication>
#include <QLineF>

using Gesture = KxQtDerivedPinchGesture;
using Progress = Gesture::Progress;

namespace {

// Adds the horizontal and vertical parts, so points 30 across and 40 down from each other give 70,
// where QLineF would give 50.
double distanceOf(const QPointF& first, const QPointF& second)
{
    return (second - first).manhattanLength();
}

// Measures further movements from the current positions.
void setBaseline(Progress& progress, const QPointF& first, const QPointF& second)
{
    progress.starts[0] = first;
    progress.starts[1] = second;
    for (int finger : {0, 1})
        progress.offsets[finger] = progress.previousOffsets[finger] = QPointF();
    progress.startCenter = progress.center = (first + second) / 2;
    // Equal current and previous values let the next event start without a jump.
    progress.startAngle = progress.angle = progress.previousAngle = QLineF(first, second).angle();
    progress.startDistance = progress.distance = progress.previousDistance = distanceOf(first, second);
    progress.hasTwoFingers = true;
    progress.triggerType = KxPinchGesture::Undecided;
}

// Saves the current values as the previous ones before it replaces them, so that their difference
// is the movement since the last event. The starts stay as they are.
void follow(Progress& progress, const QPointF& first, const QPointF& second)
{
    for (int finger : {0, 1}) {
        progress.previousOffsets[finger] = progress.offsets[finger];
        progress.offsets[finger] = (finger == 0 ? first : second) - progress.starts[finger];
    }
    progress.center = (first + second) / 2;
    progress.previousAngle = progress.angle;
    progress.angle = QLineF(first, second).angle();
    progress.previousDistance = progress.distance;
    progress.distance = distanceOf(first, second);
}

bool isZoom(const Progress& progress, const QPointF& first, const QPointF& second)
{
    const QPointF startCenter = (progress.starts[0] + progress.starts[1]) / 2;
    const double centerMoved = QLineF(startCenter, progress.center).length();
    const double spread =
        qAbs(QLineF(progress.starts[0], progress.starts[1]).length() - QLineF(first, second).length()) / 2;
    // Half the change of length is comparable with the centre's path. If the fingers are at 0 and
    // 100 and the second goes to 140, the centre moves 20 and the spread is 20, so the two balance
    // when one finger rests. If both go 40 the same way, the centre moves 40 and the spread is 0.
    if (progress.isScrolling && spread < centerMoved - gesturePinchSlack())
        return false;
    return qAbs(progress.distance - progress.startDistance) > gesturePinchDistance();
}

// Continues with the remaining finger, which can only move the content.
void continueWithOne(Progress& progress, const QPointF& position)
{
    // During a scroll, the earlier decision stays as it is.
    if (!progress.isScrolling)
        progress.triggerType = KxPinchGesture::MovesTogether;
    progress.hasTwoFingers = false;
    // Offsets restart from here, so the change to one finger causes no step.
    progress.starts[0] = position;
    progress.offsets[0] = progress.previousOffsets[0] = QPointF();
}

QGestureRecognizer::Result byDecision(const Progress& progress)
{
    return progress.isStarted && progress.triggerType != KxPinchGesture::Undecided
               ? QGestureRecognizer::TriggerGesture
               : QGestureRecognizer::Ignore;
}

} // namespace

QGesture* KxPinchGestureRecognizer::create(QObject* target)
{
    return createFor<Gesture>(target);
}

void KxPinchGestureRecognizer::reset(QGesture* state)
{
    auto* const gesture = static_cast<Gesture*>(state);
    // waitsForTouch is true again, so updates are cancelled until the next touch begins.
    gesture->progress = Progress();
    gesture->timer.stop();
    KxGestureRecognizer::reset(state);
}

QGestureRecognizer::Result KxPinchGestureRecognizer::recognizeGesture(QGesture* state, QObject* watched,
                                                                      QEvent* event)
{
    auto* const gesture = static_cast<Gesture*>(state);
    Progress& progress = gesture->progress;
    // Runs out if a touch that began with one finger doesn't become a two-finger movement in time.
    if (isTimeoutOf(gesture->timer, event))
        return CancelGesture;
    const auto* const touch = static_cast<const QTouchEvent*>(event);
    switch (int(event->type())) {
    // TouchBegin doesn't clear this flag, because the scroll recognizer sends the event while it
    // handles the same TouchBegin.
    case GestureEvents::ScrollBegan:
        progress.isScrolling = true;
        return Ignore;
    case GestureEvents::ScrollDragging:
        // Content is being dragged, so the rest of this touch is left to the scroll recognizer.
        progress.waitsForTouch = true;
        return CancelGesture;
    case QEvent::TouchBegin: {
        progress.waitsForTouch = false;
        const auto& points = touch->touchPoints();
        if (points.size() > 2)
            return CancelGesture;
        if (points.size() == 2) {
            progress.starts[0] = positionIn(watched, points[0].startScreenPos());
            progress.starts[1] = positionIn(watched, points[1].startScreenPos());
            progress.hasTwoFingers = true;
            progress.timestamp = quint32(touch->timestamp());
        } else {
            gesture->timer.start(gestureTapTimeout(), gesture);
        }
        return mayBeAndConsume();
    }
    case QEvent::TouchUpdate:
        return progress.waitsForTouch ? Result(CancelGesture) : move(gesture, watched, touch);
    case QEvent::TouchEnd:
        progress.isScrolling = false;
        progress.timestamp = quint32(touch->timestamp());
        return progress.isStarted ? FinishGesture : CancelGesture;
    case QEvent::TouchCancel:
        return CancelGesture;
    default:
        return Ignore;
    }
}

QGestureRecognizer::Result KxPinchGestureRecognizer::move(KxQtDerivedPinchGesture* gesture, QObject* watched,
                                                          const QTouchEvent* touch)
{
    Progress& progress = gesture->progress;
    const auto& points = touch->touchPoints();
    if (points.size() > 2)
        return progress.isStarted ? FinishGesture : CancelGesture;
    if (points.size() == 1 && !progress.isStarted)
        return MayBe;
    progress.timestamp = quint32(touch->timestamp());
    const QPointF first = positionIn(watched, points.first().screenPos());
    if (points.size() == 1) {
        if (progress.hasTwoFingers) {
            continueWithOne(progress, first);
        } else {
            progress.previousOffsets[0] = progress.offsets[0];
            progress.offsets[0] = first - progress.starts[0];
        }
        return byDecision(progress);
    }
    const QPointF second = positionIn(watched, points.last().screenPos());
    // The lifted finger is still in this event, so the other one has to be picked.
    if (touch->touchPointStates() & Qt::TouchPointReleased) {
        const bool isFirstReleased = points.first().state() == Qt::TouchPointReleased;
        continueWithOne(progress, isFirstReleased ? second : first);
        return byDecision(progress);
    }
    if (!progress.isStarted) {
        // A second finger that was added later has no start position yet.
        if (!progress.hasTwoFingers) {
            progress.starts[0] = positionIn(watched, points.first().startScreenPos());
            progress.starts[1] = positionIn(watched, points.last().startScreenPos());
            progress.hasTwoFingers = true;
        }
        const int slack = gestureTouchTriggerDistance();
        if (distanceOf(progress.starts[0], first) <= slack && distanceOf(progress.starts[1], second) <= slack)
            return MayBe;
        progress.isStarted = true;
        gesture->timer.stop();
        // Starting from here leaves the slack out of the measured movement.
        setBaseline(progress, first, second);
        return byDecision(progress);
    }
    if (!progress.hasTwoFingers) {
        // A finger was put down again after one had been lifted, so the pair is measured and
        // decided anew.
        setBaseline(progress, first, second);
        return byDecision(progress);
    }
    // isZoom reads the centre and distance that this call updates.
    follow(progress, first, second);
    // While content scrolls, a zoom is the one decision that can be made here; moving together is
    // left to the scroll recognizer.
    if (progress.triggerType == KxPinchGesture::Undecided) {
        if (isZoom(progress, first, second)) {
            progress.triggerType = KxPinchGesture::Zooms;
            KCommonEvent zooms(GestureEvents::PinchZooms);
            // The scroll recognizer stops its scroller on this event, so the content doesn't
            // scroll and zoom at once.
            QCoreApplication::sendEvent(watched, &zooms);
        } else if (!progress.isScrolling &&
                   distanceOf(progress.startCenter, progress.center) > gesturePinchDistance()) {
            progress.triggerType = KxPinchGesture::MovesTogether;
        }
    }
    return byDecision(progress);
}
