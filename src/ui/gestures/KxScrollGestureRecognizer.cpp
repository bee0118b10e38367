/*
 * Feeds the touches of a widget to a scroller from a library loaded at run time, and passes its
 * results to the widget as events. begin chooses a finger and starts the tap timer, move passes on
 * its samples, and end lifts it; if the scroller still runs, the frame timer advances it until it
 * stops and the gesture finishes. The scroller calls back into prepare, scroll and animate of the
 * gesture that holds it. Events exchanged with the pinch recognizer make one of the two give way
 * to the other.
 */
#include "ui/gestures/KxScrollGestureRecognizer.h"

#include "platform/PerApplication.h"
#include "platform/krt/ksafe.h"
#include "ui/gestures/GestureThresholds.h"
#include "ui/gestures/GestureTypes.h"
#include "ui/gestures/KScrollEvent.h"
#include "ui/gestures/TouchPress.h"

#include <QMouseEvent>
#include <QVector2D>

#include <cmath>

using Gesture = KxQtDerivedScrollGesture;

namespace {

// Integer division makes this 8 ms.
constexpr int FrameTime = 1000 / 120;
// In radians, 15 degrees.
constexpr double TogetherAngle = 0.2617993877991494;
constexpr double TogetherLength = 15;

// The library is loaded on the first call. The result is kept even if it is null, so a failed load
// isn't tried again.
decltype(&CreateKScroller) scrollerEntry()
{
    static const auto entry = [] {
        krt::ksafe::KLibrary library;
        library.loadFramework("gesture");
        return reinterpret_cast<decltype(&CreateKScroller)>(library.resolve("CreateKScroller"));
    }();
    return entry;
}

// The event is handled before this returns, so a handler may have changed or deleted the widget by
// then.
void tell(QObject* watched, int number)
{
    KCommonEvent event(number);
    QCoreApplication::sendEvent(watched, &event);
}

// Takes a wheel or mouse event, as other types don't fit the casts. Events that were made from
// touches don't count, or a finger's own mouse events would halt its scrolling.
bool isOfRealMouse(const QEvent* event)
{
    const auto source = event->type() == QEvent::Wheel ? static_cast<const QWheelEvent*>(event)->source()
                                                       : static_cast<const QMouseEvent*>(event)->source();
    return source == Qt::MouseEventNotSynthesized;
}

// Returns whether a child at that position handles pans itself.
bool hasOwnPanning(const QWidget* widget, const QPoint& screenPosition)
{
    // Goes from the innermost child up to the widget, which isn't asked itself. If no child is
    // there, the loop doesn't run.
    for (const QWidget* child = widget->childAt(widget->mapFromGlobal(screenPosition));
         child && child != widget; child = child->parentWidget()) {
        if (child->property("hasKxPanGesture").toBool())
            return true;
    }
    return false;
}

bool moveTogether(const QList<QTouchEvent::TouchPoint>& points)
{
    const auto moved = [](const QTouchEvent::TouchPoint& point) {
        return point.screenPos() - point.startScreenPos();
    };
    for (int one = 0; one < points.size(); ++one) {
        for (int other = one + 1; other < points.size(); ++other) {
            const QPointF a = moved(points[one]);
            const QPointF b = moved(points[other]);
            // The remainder is at most half a turn: angles of 3.1 and -3.1 differ by 6.2, which
            // becomes about -0.08.
            const double turned =
                std::remainder(std::atan2(a.y(), a.x()) - std::atan2(b.y(), b.x()), 2 * M_PI);
            const double longer = std::hypot(a.x(), a.y()) - std::hypot(b.x(), b.y());
            if (std::abs(turned) > TogetherAngle || std::abs(longer) > TogetherLength)
                return false;
        }
    }
    return true;
}

} // namespace

KxQtDerivedScrollGesture::KxQtDerivedScrollGesture(QWidget* target, IKScroller* scroller)
    : target(target)
    , scroller(scroller)
{
    if (scroller)
        scroller->setCallback(this);
}

KxQtDerivedScrollGesture::~KxQtDerivedScrollGesture()
{
    if (scroller)
        scroller->release();
}

qint64 KxQtDerivedScrollGesture::now()
{
    static const QElapsedTimer clock = [] {
        QElapsedTimer timer;
        timer.start();
        return timer;
    }();
    return clock.elapsed();
}

void KxQtDerivedScrollGesture::beginTimes(quint32 timestamp)
{
    m_firstTimestamp = timestamp;
    m_firstTime = now();
}

KScrollSample KxQtDerivedScrollGesture::sampleOf(const QTouchEvent::TouchPoint& point,
                                                 quint32 timestamp) const
{
    // Places the event on the clock of now(), which the frames use too. With a first timestamp of
    // 5000 at 100, an event at 5016 gets 116, and the signed cast gives one at 4990 the time 90.
    // The unsigned difference also bridges a wrap of the timestamps.
    return {point.screenPos().x(), point.screenPos().y(), m_firstTime + qint32(timestamp - m_firstTimestamp)};
}

const QTouchEvent::TouchPoint* KxQtDerivedScrollGesture::followedPoint(const QTouchEvent* touch) const
{
    const auto& points = touch->touchPoints();
    const auto found = std::find_if(points.begin(), points.end(),
                                    [this](const auto& point) { return point.id() == pointId; });
    return found == points.end() ? nullptr : &*found;
}

void KxQtDerivedScrollGesture::follow(const QTouchEvent::TouchPoint& point, quint32 timestamp)
{
    setHotSpot(point.startScreenPos());
    scroller->touchBegin(sampleOf(point, timestamp));
    // Puts back the threshold for one finger, which move replaces when a second one is down.
    scroller->setStartThreshold(gestureTouchTriggerDistance());
    pointId = point.id();
}

int KxQtDerivedScrollGesture::prepare(IKScrollReport* scroller, IKScrollReport* record)
{
    KScrollPrepareEvent event(record, scroller);
    // Events start out as accepted, so without this a widget that doesn't handle the event would
    // seem to agree.
    event.ignore();
    if (target)
        QCoreApplication::sendEvent(target, &event);
    return event.isAccepted() ? 0 : 2;
}

void KxQtDerivedScrollGesture::scroll(IKScrollReport* position, IKScrollReport* progress)
{
    KScrollEvent event(position, progress);
    if (target)
        QCoreApplication::sendEvent(target, &event);
}

void KxQtDerivedScrollGesture::animate(bool on)
{
    // An active timer is left alone, as starting it again would delay the next frame.
    if (!on)
        frameTimer.stop();
    else if (!frameTimer.isActive())
        frameTimer.start(FrameTime, Qt::PreciseTimer, this);
}

QGesture* KxScrollGestureRecognizer::create(QObject* target)
{
    const decltype(&CreateKScroller) createScroller = scrollerEntry();
    auto* const widget = qobject_cast<QWidget*>(target);
    // Without a scroller the gesture still exists, but begin, move and end cancel.
    if (!createScroller || !widget)
        return new Gesture(widget, nullptr);
    widget->setAttribute(Qt::WA_AcceptTouchEvents);
    return new Gesture(widget, createScroller());
}

void KxScrollGestureRecognizer::reset(QGesture* state)
{
    auto* const gesture = static_cast<Gesture*>(state);
    gesture->isEnded = false;
    // Blocks move and end until begin has accepted a touch.
    gesture->isZoomed = true;
    gesture->pointId = 0;
    gesture->frameTimer.stop();
    gesture->tapTimer.stop();
    gesture->unsetHotSpot();
    KxGestureRecognizer::reset(state);
}

QGestureRecognizer::Result KxScrollGestureRecognizer::recognizeGesture(QGesture* state, QObject* watched,
                                                                       QEvent* event)
{
    auto* const gesture = static_cast<Gesture*>(state);
    IKScroller* const scroller = gesture->scroller;
    const auto* const touch = static_cast<const QTouchEvent*>(event);
    switch (int(event->type())) {
    case QEvent::Timer: {
        const int timer = static_cast<const QTimerEvent*>(event)->timerId();
        // The tap timer is stopped when dragging starts, so this is a finger that stayed in place
        // too long.
        if (scroller && isTimeoutOf(gesture->tapTimer, event)) {
            scroller->stop();
            return CancelGesture;
        }
        if (timer != gesture->frameTimer.timerId() || !scroller || !gesture->isActive() ||
            !scroller->isRunning())
            return Ignore;
        scroller->advance(Gesture::now());
        return scroller->isRunning() ? TriggerGesture : FinishGesture;
    }
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::Wheel:
        if (!scroller || !gesture->isActive() || !isOfRealMouse(event))
            return Ignore;
        scroller->haltMovement();
        scroller->haltDrag();
        // Later updates then don't reach the scroller, though a finger may still be down.
        gesture->isEnded = true;
        return TriggerGesture;
    case QEvent::TouchBegin:
        return begin(gesture, watched, touch);
    case QEvent::TouchUpdate:
        return move(gesture, watched, touch);
    case QEvent::TouchEnd:
        return end(gesture, touch);
    case QEvent::TouchCancel:
    case GestureEvents::PinchZooms:
        gesture->isEnded = false;
        if (scroller)
            scroller->stop();
        // Fingers that stay down after a zoom can't scroll until a new touch begins.
        gesture->isZoomed = true;
        return CancelGesture;
    default:
        return Ignore;
    }
}

QGestureRecognizer::Result KxScrollGestureRecognizer::begin(Gesture* gesture, QObject* watched,
                                                            const QTouchEvent* touch)
{
    const auto& points = touch->touchPoints();
    if (!gesture->scroller || !gesture->target || points.size() > 2)
        return CancelGesture;
    tell(watched, GestureEvents::ScrollBegan);
    // The target is checked again because the event just sent may have deleted it.
    if (!gesture->target || hasOwnPanning(gesture->target, points.first().startScreenPos().toPoint()))
        return CancelGesture;
    // A finger that stops moving content doesn't press what is below it.
    if (gesture->scroller->isRunning())
        perApplication<TouchPress>()->takeBack();
    const auto timestamp = quint32(touch->timestamp());
    // Has to come before follow, whose first sample is converted with these times.
    gesture->beginTimes(timestamp);
    gesture->follow(points.first(), timestamp);
    gesture->isEnded = gesture->isZoomed = false;
    gesture->tapTimer.start(gestureTapTimeout(), Qt::PreciseTimer, gesture);
    return MayBe;
}

QGestureRecognizer::Result KxScrollGestureRecognizer::move(Gesture* gesture, QObject* watched,
                                                           const QTouchEvent* touch)
{
    IKScroller* const scroller = gesture->scroller;
    if (!scroller || gesture->isZoomed)
        return CancelGesture;
    const auto& points = touch->touchPoints();
    if (points.size() > 2)
        gesture->isEnded = true;
    if (gesture->isEnded)
        return TriggerGesture;
    const auto timestamp = quint32(touch->timestamp());
    // An idle scroller follows no finger, so a newly pressed one takes over.
    if (scroller->state() == IKScrollReport::Idle) {
        const auto pressed = std::find_if(points.begin(), points.end(), [](const auto& point) {
            return point.state() == Qt::TouchPointPressed;
        });
        if (pressed != points.end()) {
            gesture->follow(*pressed, timestamp);
            return TriggerGesture;
        }
    }
    if (points.size() == 2 && scroller->state() == IKScrollReport::Pressed) {
        // Two fingers could still become a pinch. The scroller gets the pinch distance as its
        // threshold, and no sample while the fingers move in different directions or by different
        // lengths.
        scroller->setStartThreshold(gesturePinchDistance());
        if (!moveTogether(points))
            return TriggerGesture;
    }
    const QTouchEvent::TouchPoint* const point = gesture->followedPoint(touch);
    if (!point) {
        gesture->isEnded = true;
        return TriggerGesture;
    }
    // Compared with the state after touchMove, so that the steps for the start of a drag run once.
    const bool wasDragging = scroller->hasStartedDragging();
    scroller->touchMove(gesture->sampleOf(*point, timestamp));
    if (scroller->state() == IKScrollReport::Idle)
        return CancelGesture;
    if (!wasDragging && scroller->hasStartedDragging()) {
        // Otherwise the timeout would stop the scroll.
        gesture->tapTimer.stop();
        perApplication<TouchPress>()->takeBack();
        tell(watched, GestureEvents::ScrollDragging);
    }
    return TriggerGesture;
}

QGestureRecognizer::Result KxScrollGestureRecognizer::end(Gesture* gesture, const QTouchEvent* touch)
{
    IKScroller* const scroller = gesture->scroller;
    // Comes before the returns, as a timeout after the lift would stop the movement that follows.
    gesture->tapTimer.stop();
    if (!scroller || gesture->isZoomed)
        return CancelGesture;
    const QTouchEvent::TouchPoint* const point = gesture->followedPoint(touch);
    if (point) {
        scroller->touchEnd(gesture->sampleOf(*point, quint32(touch->timestamp())));
    } else {
        gesture->isEnded = true;
        scroller->haltDrag();
    }
    // If the scroller is running, later frames end the gesture.
    return scroller->isRunning() ? TriggerGesture : gesture->isActive() ? FinishGesture : CancelGesture;
}
