/*
 * Shows a disc that grows under a finger and shrinks again when it is hidden. Showing the window
 * starts one animation group and startHideEffect() the other. Both write the same scale and alpha,
 * so only one may run at a time. Each new scale reshapes and repaints the window, and the end of
 * hiding closes it. Touches and gestures that reach the window are passed on to the target widget.
 */
#include "ui/gestures/KxGestureRippleEffectWindow.h"

#include "platform/desktop/Compositing.h"
#include "platform/krt/scaling.h"

#include <QCoreApplication>
#include <QEasingCurve>
#include <QPainter>
#include <QParallelAnimationGroup>
#include <QPointer>
#include <QPropertyAnimation>
#include <QTouchEvent>

namespace {

constexpr int DesignSize = 120;
constexpr double FullScale = 0.99;
constexpr double FirstAlpha = 0.5;
constexpr double FullAlpha = 0.15;
constexpr int ShowTime = 500;
constexpr int HideTime = 200;
constexpr int RingWidth = 3;

// Reaches 98% at half the time, so after 250 ms the scale is already about 0.97, and the rest
// follows slowly. A spline for QEasingCurve has to end at (1, 1).
QEasingCurve showCurve()
{
    QEasingCurve curve(QEasingCurve::BezierSpline);
    curve.addCubicBezierSegment({0.2, 0}, {0, 0.98}, {0.5, 0.98});
    curve.addCubicBezierSegment({1, 1}, {0.5, 0.98}, {1, 1});
    return curve;
}

// The first segment stays at 0, so the disc keeps its size for the first 100 ms and shrinks in the
// remaining 100.
QEasingCurve hideCurve()
{
    QEasingCurve curve(QEasingCurve::BezierSpline);
    curve.addCubicBezierSegment({0.1, 0}, {0.2, 0}, {0.5, 0});
    curve.addCubicBezierSegment({0.7, 0}, {0.7, 0.98}, {1, 1});
    return curve;
}

} // namespace

class KxGestureRippleEffectWindow::Private
{
public:
    // Creating the animation with the group as its parent also adds it to the group, which then
    // owns it. The property is looked up by name at run time, so the compiler won't notice if one
    // is renamed.
    void add(QParallelAnimationGroup& group, QWidget* window, const char* property, int time,
             const QEasingCurve& curve)
    {
        auto* const animation = new QPropertyAnimation(window, property, &group);
        animation->setDuration(time);
        animation->setEasingCurve(curve);
    }
    // The index follows the order of the add() calls: 0 is the scale and 1 the alpha, in both
    // groups.
    static void setRange(QParallelAnimationGroup& group, int index, double from, double to)
    {
        auto* const animation = static_cast<QPropertyAnimation*>(group.animationAt(index));
        animation->setStartValue(from);
        animation->setEndValue(to);
    }

    QPointer<QWidget> target;
    // What is shown at the moment. The animations write both values through the setters, and
    // startHideEffect() reads them to continue from there.
    double scale = 0;
    double alpha = 0;
    QParallelAnimationGroup showAnimation;
    QParallelAnimationGroup hideAnimation;
};

KxGestureRippleEffectWindow::KxGestureRippleEffectWindow(QWidget* target)
    : QWidget(nullptr, Qt::WindowStaysOnTopHint | Qt::Tool | Qt::FramelessWindowHint |
                           Qt::WindowDoesNotAcceptFocus | Qt::WindowTransparentForInput)
    , d(std::make_unique<Private>())
{
    setObjectName("KxGestureRippleEffectWindow");
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_NativeWindow);
    setAttribute(Qt::WA_DontCreateNativeAncestors);
    setAttribute(Qt::WA_AcceptTouchEvents);
    setAttribute(Qt::WA_ShowWithoutActivating);
    // The program can quit while this window is open.
    setAttribute(Qt::WA_QuitOnClose, false);
    // Creates the native window, so it has to follow the attributes above: translucency must be
    // set before the window exists.
    winId();
    setTargetWidget(target);

    d->add(d->showAnimation, this, "effectScale", ShowTime, showCurve());
    d->add(d->showAnimation, this, "effectAlpha", ShowTime, showCurve());
    d->setRange(d->showAnimation, 0, 0, FullScale);
    d->setRange(d->showAnimation, 1, FirstAlpha, FullAlpha);
    d->add(d->hideAnimation, this, "effectScale", HideTime, hideCurve());
    d->add(d->hideAnimation, this, "effectAlpha", HideTime, hideCurve());
    // The mask is updated first, so that the repaint already fits the new size. A change of the
    // alpha alone doesn't repaint.
    connect(this, &KxGestureRippleEffectWindow::effectScaleChanged, this, [this] {
        updateShape();
        repaint();
    });
    connect(&d->hideAnimation, &QAbstractAnimation::finished, this, &QWidget::close);

    const int size = int(krt::dpiScaledValue(DesignSize));
    resize(size, size);
}

KxGestureRippleEffectWindow::~KxGestureRippleEffectWindow() = default;

void KxGestureRippleEffectWindow::setTargetWidget(QWidget* target)
{
    // The window can't be its own target, because event() would then send touches to itself
    // without end.
    if (target == this || target == d->target)
        return;
    // Otherwise the end of a former target would hide the effect of the current one.
    if (d->target)
        disconnect(d->target, &QObject::destroyed, this, nullptr);
    d->target = target;
    // Nothing else would hide the window then.
    if (target)
        connect(target, &QObject::destroyed, this, &KxGestureRippleEffectWindow::startHideEffect);
}

void KxGestureRippleEffectWindow::moveCenterTo(const QPoint& screenPosition)
{
    // Uses the window's size, so a later resize would shift the centre.
    move(screenPosition - QPoint(width() / 2, height() / 2));
}

void KxGestureRippleEffectWindow::startHideEffect()
{
    if (d->hideAnimation.state() == QAbstractAnimation::Paused) {
        d->hideAnimation.resume();
    } else if (d->hideAnimation.state() == QAbstractAnimation::Stopped) {
        // Starts from the current size, because the finger may have been lifted while the disc was growing.
        d->showAnimation.stop();
        d->setRange(d->hideAnimation, 0, d->scale, 0);
        d->setRange(d->hideAnimation, 1, d->alpha, 0);
        d->hideAnimation.start();
    }
}

double KxGestureRippleEffectWindow::effectScale() const
{
    return d->scale;
}

void KxGestureRippleEffectWindow::setEffectScale(double scale)
{
    // Without a change there is no signal, and therefore no new mask and no repaint.
    if (scale == d->scale)
        return;
    d->scale = scale;
    Q_EMIT effectScaleChanged();
}

double KxGestureRippleEffectWindow::effectAlpha() const
{
    return d->alpha;
}

void KxGestureRippleEffectWindow::setEffectAlpha(double alpha)
{
    if (alpha == d->alpha)
        return;
    d->alpha = alpha;
    Q_EMIT effectAlphaChanged();
}

bool KxGestureRippleEffectWindow::event(QEvent* event)
{
    if (!d->target)
        return QWidget::event(event);
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel: {
        auto* const touch = static_cast<QTouchEvent*>(event);
        // The position of this window's corner in the target. With the target at (100, 100) and
        // this window at (140, 130) on the screen, the shift is (40, 30), and a point at (10, 10)
        // becomes (50, 40).
        const QPointF shift(d->target->mapFromGlobal(mapToGlobal(QPoint())));
        QList<QTouchEvent::TouchPoint> points = touch->touchPoints();
        for (QTouchEvent::TouchPoint& point : points) {
            point.setPos(point.pos() + shift);
            point.setLastPos(point.lastPos() + shift);
        }
        // touchPoints() gives no access for changes, so the shifted copy has to be put back before
        // the event is sent on.
        touch->setTouchPoints(points);
        return QCoreApplication::sendEvent(d->target, event);
    }
    case QEvent::Gesture:
    case QEvent::GestureOverride:
        // Gesture events are forwarded unchanged, as no points are shifted here.
        return QCoreApplication::sendEvent(d->target, event);
    default:
        return QWidget::event(event);
    }
}

QRect KxGestureRippleEffectWindow::disc() const
{
    // The radius is cut to whole pixels: a size of 120 and a scale of 0.99 give 59, so the disc is
    // 118 wide and begins at 1.
    const int radius = int(qMin(width(), height()) * d->scale * 0.5);
    return QRect(width() / 2 - radius, height() / 2 - radius, 2 * radius, 2 * radius);
}

// Cuts the window to a ring if the desktop doesn't support translucent windows.
void KxGestureRippleEffectWindow::updateShape()
{
    if (platform::Compositing::isActive()) {
        // A mask can remain from a time without compositing and would still cut the disc to a
        // ring.
        if (!mask().isEmpty())
            clearMask();
        return;
    }
    const int width = qMax(1, int(krt::dpiScaledValue(RingWidth)));
    const QRect outer = disc().adjusted(-1, -1, 1, 1);
    // For a disc 118 wide and a ring of 3, this takes an ellipse 114 wide out of one 120 wide.
    setMask(QRegion(outer, QRegion::Ellipse) -
            QRegion(outer.adjusted(width, width, -width, -width), QRegion::Ellipse));
}

void KxGestureRippleEffectWindow::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (!platform::Compositing::isActive()) {
        // The mask from updateShape() leaves only the ring of this area visible, so the alpha
        // isn't needed here.
        painter.fillRect(rect(), Qt::gray);
        return;
    }
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    // Dark on a light skin, and light on a dark one.
    const int shade = palette().color(QPalette::Window).lightness() < 128 ? 242 : 13;
    // Turns the alpha into 0 to 255: the first 0.5 becomes 127, and the final 0.15 becomes 38.
    painter.setBrush(QColor(shade, shade, shade, int(d->alpha * 255)));
    painter.drawEllipse(disc());
}

void KxGestureRippleEffectWindow::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    updateShape();
    // A hide still running from before would fight over the scale and close the window at its end.
    // Stopping it midway doesn't emit finished(), so the window stays open.
    d->hideAnimation.stop();
    raise();
    d->showAnimation.start();
}

#include "moc_KxGestureRippleEffectWindow.cpp"
