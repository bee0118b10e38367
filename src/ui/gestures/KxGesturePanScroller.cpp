/*
 * Moves a pan on along a slowing curve after the finger has been lifted. start() derives a
 * distance and a duration from the velocity, and each tick of the timer computes the offset from
 * the elapsed time, so late ticks don't shorten the way. Each frame goes to the sink's filter, or
 * to the signal if there is no sink or filter.
 */
#include "ui/gestures/KxGesturePanScroller.h"

#include "platform/krt/scaling.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/KxGestureSinkPrivate.h"

#include <cmath>

namespace {

constexpr int FrameTime = 30;
constexpr double DesignDpi = 96;
constexpr double SlowestStart = 0.1;
constexpr int MostSmallSteps = 2;

// The distance grows faster than the velocity and keeps its sign. Before scaling, 1 gives 30 + 466
// = 496, and -2 gives -(120 + 932) = -1052.
double distanceFor(double velocity)
{
    return std::copysign(krt::dpiScaledValue(30 * velocity * velocity + 466 * std::abs(velocity)), velocity);
}

} // namespace

KxGesturePanScroller::KxGesturePanScroller(QWidget* widget, KxGestureSinkPrivate* sink)
    : QObject(widget)
    , m_sink(sink)
{
    m_timer.setInterval(FrameTime);
    m_timer.setTimerType(Qt::PreciseTimer);
    connect(&m_timer, &QTimer::timeout, this, &KxGesturePanScroller::timeOut);
}

KxGesturePanScroller::~KxGesturePanScroller() = default;

void KxGesturePanScroller::start(const QPointF& position, double velocityX, double velocityY)
{
    const double toDesign = DesignDpi / krt::logicalDpiY();
    const double x = velocityX * toDesign;
    const double y = velocityY * toDesign;
    const double speed = std::hypot(x, y);
    if (speed < krt::dpiScaledValue(SlowestStart))
        return;
    // Clears the last offset and the count of small steps, which would otherwise distort the first
    // frames of the new movement.
    stop();
    // In milliseconds, so a speed of 1 takes 2980. The constant part also keeps the divisor in
    // timeOut() above zero.
    m_duration = 180 * speed + 2800;
    m_startPosition = m_currentPosition = position;
    m_distance = {distanceFor(x), distanceFor(y)};
    m_clock.start();
    m_timer.start();
}

void KxGesturePanScroller::stop()
{
    m_timer.stop();
    m_lastOffset = QPointF();
    m_smallSteps = 0;
}

bool KxGesturePanScroller::isRunning() const
{
    return m_timer.isActive();
}

void KxGesturePanScroller::timeOut()
{
    // The curve would reverse after its end.
    const double elapsed = qMin(double(m_clock.elapsed()), m_duration);
    // Most of the way is covered early: at half the duration, 1 - 0.5^6 gives about 98% of the
    // distance.
    const QPointF offset = (1 - std::pow(1 - elapsed / m_duration, 6)) * m_distance;
    const QPointF step = offset - m_lastOffset;
    const double pixel = krt::dpiScaledValue(1);
    if (std::abs(step.x()) < pixel && std::abs(step.y()) < pixel) {
        // A single short step is still reported. The second in a row ends the movement, as do the
        // zero steps after the curve's end.
        if (++m_smallSteps == MostSmallSteps) {
            stop();
            return;
        }
    } else {
        m_smallSteps = 0;
    }
    m_lastOffset = offset;

    KxPanValues values;
    values.position = m_startPosition + offset;
    values.delta = values.position - m_currentPosition;
    // Positions of 10, 10.4 and 10.8 round to 10, 10 and 11, so the steps are 0 and 1. Rounding
    // each delta of 0.4 would lose the movement.
    values.pixels = values.position.toPoint() - m_currentPosition.toPoint();
    values.isAutoScrolling = true;
    m_currentPosition = values.position;
    KxGestureFilter* const filter = m_sink ? m_sink->filter : nullptr;
    if (!filter) {
        Q_EMIT frameChanged(values.delta);
        return;
    }
    auto* const widget = static_cast<QWidget*>(parent());
    KxPanGesture gesture(widget, widget, KxGesture::Updated, values);
    // The filter may delete the widget and this scroller with it, so no member may be touched
    // afterwards without this check.
    const QPointer<KxGesturePanScroller> alive(this);
    filter->onUnifiedGesture(&gesture, gesture.continueScroll());
    // The flag is false in each new gesture, so the filter has to set it again in every frame to
    // keep the movement going.
    if (alive && !gesture.continueScroll())
        stop();
}

#include "moc_KxGesturePanScroller.cpp"
