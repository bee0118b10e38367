/*
 * Turns each Qt gesture event into calls of the sink's filter. onGestureEvent() picks the active
 * gestures by type, and a handler for each type maps the positions, builds the library's gesture
 * object and calls the filter. Pan, drag and pinch also feed their steps to track(), whose
 * velocity lets runOut() continue the movement once the fingers are lifted. A filter may delete
 * the sink or its widget, so code that goes on after such a call first checks a QPointer to this
 * object. The axis locks are shared by all sinks and last for one pan.
 */
#include "ui/gestures/KxGestureSinkPrivate.h"

#include "platform/PerApplication.h"
#include "platform/krt/scaling.h"
#include "ui/gestures/GestureTypes.h"
#include "ui/gestures/KxQtDerivedGesture.h"
#include "ui/gestures/TouchPress.h"

#include <QAbstractScrollArea>
#include <QGestureEvent>
#include <QLineF>

#include <cmath>
#include <utility>

// Converts Qt's gestures to the library's.

namespace {

// The scroller exists only while one of these is enabled. A drag uses it too, but doesn't cause it
// to be created.
constexpr int ScrollerTypes = KxGesture::Pan | KxGesture::Pinch;
// Passed through krt::dpiScaledValue() before it is compared.
constexpr double SwipeDistance = 300;
// In degrees to either side of an axis. A pan that starts at 10 degrees is locked horizontally,
// one at 40 degrees isn't locked.
constexpr double LockAngle = 15;

// Whether the current pan is locked. All sinks use the same value.
bool isLockedVertically = false;
bool isLockedHorizontally = false;

// Returns the movement since the last gesture. Lifting the finger adds none.
QPointF stepOf(const QGesture* gesture, const QPointF& delta)
{
    return gesture->state() == Qt::GestureFinished || gesture->state() == Qt::GestureCanceled ? QPointF()
                                                                                              : delta;
}

// Returns the movement since the last gesture in whole pixels.
template<typename Gesture>
QPoint pixelsOf(const Gesture* gesture)
{
    // Rounds the total offsets, not the step, so that slow movements aren't lost. Offsets of 0.4,
    // 0.8 and 1.2 round to 0, 1 and 1, which gives steps of 0, 1 and 0. Rounding each step of 0.4
    // would always give 0.
    return stepOf(gesture, gesture->offset.toPoint() - gesture->previousOffset.toPoint()).toPoint();
}

KxGesture::State stateOf(const QGesture* gesture)
{
    // The cast needs KxGesture::State to have the same values as Qt::GestureState.
    return KxGesture::State(gesture->state());
}

void lockAxis(const QPointF& delta)
{
    // QLineF measures counterclockwise from the right, with up at 90 degrees. A step of (10, 2)
    // goes slightly down and has an angle of about 348.7. The remainder turns its difference from
    // 0 into -11.3, which is within the limit, so the pan is locked horizontally.
    const double angle = QLineF(QPointF(), delta).angle();
    const auto isNear = [angle](double direction) {
        return std::abs(std::remainder(angle - direction, 360)) < LockAngle;
    };
    isLockedVertically = isNear(90) || isNear(270);
    isLockedHorizontally = isNear(0) || isNear(180);
}

} // namespace

KxGestureSinkPrivate::KxGestureSinkPrivate(QWidget* widget)
    : widget(widget)
{}

KxGestureSinkPrivate::~KxGestureSinkPrivate()
{
    // The QPointer is null if the scroller is already gone, and then this does nothing.
    delete panScroller;
}

void KxGestureSinkPrivate::stopScroller()
{
    if (panScroller)
        panScroller->stop();
}

void KxGestureSinkPrivate::updatePanScroller()
{
    // Can be called after every change of enabledTypes: it creates a scroller only if there is
    // none. Deleting it clears the QPointer, so a later call can create a new one.
    const bool isNeeded = enabledTypes & ScrollerTypes;
    if (isNeeded && !panScroller)
        panScroller = new KxGesturePanScroller(widget, this);
    else if (!isNeeded)
        delete panScroller;
}

void KxGestureSinkPrivate::updateHoverState(bool isTouch)
{
    if (!widget)
        return;
    // The parent of a viewport is its scroll area. There the flag belongs on the area, not on the
    // viewport.
    auto* const area = qobject_cast<QAbstractScrollArea*>(widget->parentWidget());
    KxGestureSink::setIgnoreHoverState(area ? area : widget.data(), isTouch);
    // Setting a dynamic property doesn't repaint the widget by itself.
    widget->update();
}

bool KxGestureSinkPrivate::onGestureEvent(QGestureEvent* event)
{
    // The only case that returns false. Otherwise the event counts as handled, even if it holds no
    // gesture known here.
    if (!filter || !widget)
        return false;
    const auto find = [event](Qt::GestureType type) {
        const auto gestures = event->activeGestures();
        // Searches from the back, so the latest of several active gestures of a type is used.
        const auto found = std::find_if(gestures.rbegin(), gestures.rend(), [type](const QGesture* gesture) {
            return gesture->gestureType() == type;
        });
        return found == gestures.rend() ? nullptr : *found;
    };
    // A new gesture of any type ends a movement that is still running out.
    for (const QGesture* gesture : event->activeGestures()) {
        if (gesture->state() == Qt::GestureStarted)
            stopScroller();
    }
    // Qt only sets the widget for gestures in a graphics scene.
    QWidget* const target = event->widget() ? event->widget() : widget.data();
    // A pan is handled on its own, because it can be active together with one of the gestures
    // below.
    if (const QGesture* const pan = find(GestureTypes::Pan)) {
        const QPointer<KxGestureSinkPrivate> alive(this);
        onPan(target, static_cast<const KxQtDerivedPanGesture*>(pan));
        // The filter may have deleted the sink or the widget, or removed itself. Nothing more may
        // be delivered then.
        if (!alive || !widget || !filter)
            return true;
    }
    // At most one of these is delivered for each event. The order sets the priority: while a pinch
    // is active, a tap or hold in the same event is ignored.
    if (const QGesture* const pinch = find(GestureTypes::Pinch))
        onPinch(target, static_cast<const KxQtDerivedPinchGesture*>(pinch));
    else if (const QGesture* const tap = find(GestureTypes::Tap))
        onTap(target, static_cast<const KxQtDerivedTapGesture*>(tap));
    else if (const QGesture* const hold = find(GestureTypes::TapAndHold))
        onTapAndHold(target, hold);
    else if (const QGesture* const drag = find(GestureTypes::Drag))
        onDrag(target, static_cast<const KxQtDerivedDragGesture*>(drag));
    else if (const QGesture* const heavyTap = find(GestureTypes::HeavyTap))
        onHeavyTap(target, static_cast<const KxQtDerivedHeavyTapGesture*>(heavyTap));
    return true;
}

QPointF KxGestureSinkPrivate::mapTap(const QPointF& screenPosition)
{
    // Also covers a strategy that was reset to null.
    if (!strategy)
        strategy = std::make_unique<KxDefaultCoordMappingStrategy>();
    return strategy->mapTapPoint(widget, screenPosition.toPoint());
}

QPointF KxGestureSinkPrivate::mapMove(const QPointF& position)
{
    if (!strategy)
        strategy = std::make_unique<KxDefaultCoordMappingStrategy>();
    return strategy->mapMovePoint(widget, position.toPoint());
}

KxGestureSinkPrivate::Movement KxGestureSinkPrivate::track(KxGesture::State state, const QPoint& pixels,
                                                           quint32 time)
{
    // Must be called exactly once for each step, because every call adds a sample to both
    // trackers.
    horizontal.addSample(pixels.x(), time);
    vertical.addSample(pixels.y(), time);
    Movement movement;
    movement.velocity = {horizontal.velocity(), vertical.velocity()};
    if (state == KxGesture::Finished) {
        // Combines both axes: 180 across and 240 down make 300. If scaling leaves SwipeDistance at
        // 300, that is still too short, since the distance must be greater. The speed must also
        // exceed its own limit.
        const int distance = int(std::hypot(horizontal.distance(), vertical.distance()));
        movement.isSwipe = std::hypot(movement.velocity.x(), movement.velocity.y()) > krt::dpiScaled() &&
                           distance > int(krt::dpiScaledValue(SwipeDistance));
        if (movement.isSwipe)
            movement.angle = QLineF(QPointF(), movement.velocity).angle();
    }
    // A canceled movement is never a swipe, but it is reset too, or its samples would count
    // towards the next one.
    if (state == KxGesture::Finished || state == KxGesture::Canceled) {
        horizontal.reset(0);
        vertical.reset(0);
    }
    return movement;
}

void KxGestureSinkPrivate::runOut(bool continues, const QPointF& position, const QPointF& velocity)
{
    // Without Pan or Pinch enabled there is no scroller, and the movement ends with the finger.
    if (!panScroller)
        return;
    if (continues)
        panScroller->start(mapMove(position), velocity.x(), velocity.y());
    else
        panScroller->stop();
}

void KxGestureSinkPrivate::onTap(QWidget* target, const KxQtDerivedTapGesture* gesture)
{
    stopScroller();
    // The second tap was too far from the first to belong to it. The filter is told that the first
    // one is finished, at the position where it was made.
    if (gesture->multiple == KxQtDerivedTapGesture::FarAway) {
        KxTapGesture last(widget, target, mapTap(gesture->previousScreenPosition), KxTapGesture::FirstTap,
                          KxGesture::Finished);
        filter->onUnifiedGesture(&last);
        return;
    }
    const auto multiple = KxTapGesture::Multiple(gesture->multiple);
    // The first tap reaches the filter as Started although Qt's gesture is already in its updated
    // state. Other combinations keep their state.
    const bool isFirst = gesture->state() == Qt::GestureUpdated && multiple == KxTapGesture::FirstTap;
    KxTapGesture tap(widget, target, mapTap(gesture->screenPosition), multiple,
                     isFirst ? KxGesture::Started : stateOf(gesture));
    filter->onUnifiedGesture(&tap);
}

void KxGestureSinkPrivate::onTapAndHold(QWidget* target, const QGesture* gesture)
{
    // Qt gives the hot spot in screen coordinates, which is what mapTap() expects.
    KxTapAndHoldGesture hold(widget, target, mapTap(gesture->hotSpot()), stateOf(gesture));
    filter->onUnifiedGesture(&hold);
}

void KxGestureSinkPrivate::onHeavyTap(QWidget* target, const KxQtDerivedHeavyTapGesture* gesture)
{
    KxHeavyTapGesture tap(widget, target, mapTap(gesture->screenPosition), gesture->triggerType,
                          stateOf(gesture));
    filter->onUnifiedGesture(&tap);
}

void KxGestureSinkPrivate::onPan(QWidget* target, const KxQtDerivedPanGesture* gesture)
{
    // This and the position are copied, so the gesture isn't read again after the filter has run.
    const bool isFinished = gesture->state() == Qt::GestureFinished;
    const QPointF position = gesture->position;
    if (gesture->state() == Qt::GestureStarted) {
        // The axis is chosen once, from the first step, and kept until the pan is over, even if
        // the finger changes direction.
        lockAxis(gesture->offset - gesture->previousOffset);
        // The finger turned out to be moving content, so the press it began is withdrawn.
        perApplication<TouchPress>()->takeBack();
    }
    KxPanValues values;
    values.delta = stepOf(gesture, gesture->offset - gesture->previousOffset);
    values.pixels = pixelsOf(gesture);
    const Movement movement = track(stateOf(gesture), values.pixels, gesture->timestamp);
    values.position = mapMove(position);
    // The offset counts from the start of the pan: a position of (120, 80) with an offset of (20,
    // -10) started at (100, 90).
    values.originPosition = mapMove(position - gesture->offset);
    values.pressure = gesture->pressure;
    values.isSwipeTriggered = movement.isSwipe;
    values.swipeAngle = movement.angle;
    values.isLockVert = isLockedVertically;
    values.isLockHori = isLockedHorizontally;
    QPointF velocity = movement.velocity;
    // Keeps the run-out on the locked axis. The swipe angle above still comes from the full
    // velocity.
    if (isLockedVertically)
        velocity.setX(0);
    else if (isLockedHorizontally)
        velocity.setY(0);

    KxPanGesture pan(widget, target, stateOf(gesture), values);
    // Cleared only after the values were copied for the filter. Since all sinks share the locks,
    // one left set would affect the next pan of another widget.
    if (pan.isOver())
        isLockedVertically = isLockedHorizontally = false;
    const QPointer<KxGestureSinkPrivate> alive(this);
    filter->onUnifiedGesture(&pan, pan.continueScroll());
    // While the pan goes on, or if the filter doesn't want it to continue, this stops the
    // scroller.
    if (alive && widget)
        runOut(isFinished && pan.continueScroll(), position, velocity);
}

void KxGestureSinkPrivate::onDrag(QWidget* target, const KxQtDerivedDragGesture* gesture)
{
    const bool isFinished = gesture->state() == Qt::GestureFinished;
    const QPointF position = gesture->position;
    const QPointF delta = stepOf(gesture, gesture->offset - gesture->previousOffset);
    // Unlike a pan, a drag isn't locked to an axis and doesn't report swipes, so only the velocity
    // is used.
    const QPointF velocity = track(stateOf(gesture), pixelsOf(gesture), gesture->timestamp).velocity;
    KxDragGesture drag(widget, target, mapMove(position - gesture->offset), mapMove(position), delta,
                       stateOf(gesture));
    // Stays false unless the filter sets it, so a drag doesn't run out by default.
    bool continues = false;
    const QPointer<KxGestureSinkPrivate> alive(this);
    filter->onUnifiedGesture(&drag, continues);
    if (alive && widget)
        runOut(isFinished && continues, position, velocity);
}

void KxGestureSinkPrivate::onPinch(QWidget* target, const KxQtDerivedPinchGesture* gesture)
{
    const auto& progress = gesture->progress;
    // Cleared first, so the early return below leaves no pinch open. Otherwise it is set again
    // from the new state.
    const bool wasPinching = std::exchange(m_isPinching, false);
    // Fingers that only move together aren't a pinch. The end is always reported, because fingers are seldom
    // lifted at the same time.
    const bool movesTogether = progress.triggerType == KxPinchGesture::MovesTogether;
    if (movesTogether && !wasPinching)
        return;
    // Fingers that begin to move together end a reported pinch. If they later move apart again,
    // the next update is sent as Started, so one touch can contain several pinches, each with its
    // own start and end.
    KxGesture::State state = movesTogether ? KxGesture::Finished : stateOf(gesture);
    if (state == KxGesture::Updated && !wasPinching)
        state = KxGesture::Started;
    const bool isOver = state == KxGesture::Finished || state == KxGesture::Canceled;
    m_isPinching = !isOver;
    if (state == KxGesture::Started)
        perApplication<TouchPress>()->takeBack();

    const auto midpoint = [](const QPointF(&points)[2]) { return (points[0] + points[1]) / 2; };
    KxPinchValues values;
    values.originCenterPos = mapMove(progress.startCenter);
    values.currentCenterPos = mapMove(progress.center);
    // The last event carries no step, so that lifting the fingers doesn't add a jump.
    if (!isOver) {
        // The mean of both fingers' steps: if one moves by (10, 0) and the other rests, the center
        // moves by (5, 0).
        values.centerPosDelta = midpoint(progress.offsets) - midpoint(progress.previousOffsets);
        values.angleDelta = progress.angle - progress.previousAngle;
        values.scaleDistanceDelta = progress.distance - progress.previousDistance;
        // Relative to the distance at the start, so the steps add up. From 100 to 110 and then 125
        // gives 0.1 and 0.15, and scaleToOrigin ends at 1.25.
        values.scaleDelta = values.scaleDistanceDelta / progress.startDistance;
    }
    values.scaleToOrigin = progress.distance / progress.startDistance;
    values.angleToOrigin = progress.angle / progress.startAngle;
    values.changeFlags = KxPinchGesture::ScaleChanged | KxPinchGesture::CenterChanged;
    values.panMovedDelta = values.centerPosDelta;
    QPointF position = progress.center;
    // With one finger left, the center no longer describes the movement, so the first finger's own
    // step and position are used.
    if (!progress.hasTwoFingers) {
        if (!isOver)
            values.panMovedDelta = progress.offsets[0] - progress.previousOffsets[0];
        values.changeFlags |= KxPinchGesture::OneFingerLeft;
        position = progress.starts[0] + progress.offsets[0];
    }
    // The shift, not the zoom, is measured, so a run-out continues the fingers' common movement.
    const Movement movement = track(state, values.panMovedDelta.toPoint(), progress.timestamp);
    values.isSwipeTriggered = movement.isSwipe;
    values.swipeAngle = movement.angle;

    // The filter never sees MovesTogether: a pinch that ends this way is reported as a zoom.
    const auto triggerType = movesTogether ? KxPinchGesture::Zooms : progress.triggerType;
    KxPinchGesture pinch(widget, target, state, triggerType, values);
    const QPointer<KxGestureSinkPrivate> alive(this);
    filter->onUnifiedGesture(&pinch, pinch.continueScroll());
    // A zoom doesn't run out, and so neither does a pinch that ended because the fingers began to
    // move together.
    if (alive && widget && state == KxGesture::Finished && pinch.continueScroll() &&
        triggerType != KxPinchGesture::Zooms)
        runOut(true, position, movement.velocity);
}
