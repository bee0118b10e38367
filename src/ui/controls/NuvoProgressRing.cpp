#include "ui/controls/NuvoProgressRing.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShapes.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteProgress.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"

#include <QPainter>
#include <QPropertyAnimation>
#include <QtMath>

using namespace KDrawHelper;

namespace {

constexpr double FullCircle = 360.0;
constexpr double TwelveOClock = 90.0;
// The largest diameter, in design pixels, of a ring that has its text beside it.
constexpr int SmallRing = 16;
constexpr int TextDistance = 8;

bool isSmall(int diameter)
{
    return diameter <= Scaling::dpiScaled(SmallRing);
}

} // namespace

class NuvoProgressRing::Private
{
public:
    void animate(int duration, QEasingCurve::Type easing, double radiusFrom, double radiusTo,
                 double opacityFrom, double opacityTo)
    {
        const auto run = [&](QPropertyAnimation& animation, double from, double to) {
            animation.stop();
            animation.setDuration(qMax(duration, 0));
            animation.setEasingCurve(easing);
            animation.setStartValue(from);
            animation.setEndValue(to);
            animation.start();
        };
        run(radiusAnimation, radiusFrom, radiusTo);
        run(opacityAnimation, opacityFrom, opacityTo);
    }

    // Returns the ring's outer edge. A ring that grows stays inside the widget.
    QRectF outline(const QRectF& rect, const QRectF& widgetRect) const
    {
        const QPointF center = getCenterPointF(rect);
        const double radius = std::min({rect.width() / 2 * radiusScaler, center.x() - widgetRect.left(),
                                        widgetRect.right() - center.x(), center.y() - widgetRect.top(),
                                        widgetRect.bottom() - center.y()});
        return kuiopt::calcRectFromCenter(center, radius, radius);
    }

    QPropertyAnimation radiusAnimation;
    QPropertyAnimation opacityAnimation;
    RoundDirection direction = RD_ClockWise;
    ShapeStyle style = SS_SideRoundedRing;
    double thicknessScaler = 0.2;
    double radiusScaler = 1.0;
    double painterOpacity = 1.0;
    double rotation = 0.0;
    int radius = 0;
    int borderWidth = 0;
    bool hasStartupAnimation = false;
    bool hasDisappearAnimation = false;
    bool wasShown = false;
    bool hasDisappeared = false;
};

NuvoProgressRing::NuvoProgressRing(QWidget* parent, bool waiting)
    : NuvoProgressWidget(parent)
    , d(std::make_unique<Private>())
{
    d->radiusAnimation.setTargetObject(this);
    d->radiusAnimation.setPropertyName(propRadiusScaler());
    d->opacityAnimation.setTargetObject(this);
    d->opacityAnimation.setPropertyName(propPainterOpacity());
    setRadius(styleMetric(this, NuvoStyle::PM_ProgressRingRadius));
    setBorderWidth(styleMetric(this, NuvoStyle::PM_ProgressRingBorderWidth));
    setStartingPointVisible(true);
    setRoamingTicksPerFrame(2);
    if (waiting)
        setWaitingAnimation(WA_LinearRoaming);
    connect(this, &NuvoProgressRing::valueChanged, this, &NuvoProgressRing::onValueChanged);
}

NuvoProgressRing::~NuvoProgressRing() = default;

int NuvoProgressRing::radius() const
{
    return d->radius;
}

void NuvoProgressRing::setRadius(int radius)
{
    if (radius <= 0 || radius == d->radius)
        return;
    d->radius = radius;
    updateThicknessScaler(d->borderWidth, 2 * radius);
    updateGeometry();
    update();
}

int NuvoProgressRing::borderWidth() const
{
    return d->borderWidth;
}

void NuvoProgressRing::setBorderWidth(int width)
{
    if (width < 0 || width == d->borderWidth)
        return;
    d->borderWidth = width;
    updateThicknessScaler(width, 2 * d->radius);
    update();
}

double NuvoProgressRing::thicknessScaler() const
{
    return d->thicknessScaler;
}

bool NuvoProgressRing::updateThicknessScaler(int border, int diameter)
{
    if (diameter < 1 || border < 1 || border > diameter)
        return false;
    d->thicknessScaler = double(border) / diameter;
    return true;
}

NuvoProgressRing::RoundDirection NuvoProgressRing::roundingDirection() const
{
    return d->direction;
}

void NuvoProgressRing::setRoundingDirection(RoundDirection direction)
{
    d->direction = direction;
    update();
}

NuvoProgressRing::ShapeStyle NuvoProgressRing::shapeStyle() const
{
    return d->style;
}

void NuvoProgressRing::setShapeStyle(ShapeStyle style)
{
    d->style = style;
    update();
}

double NuvoProgressRing::shapeRotation() const
{
    return d->rotation;
}

void NuvoProgressRing::setShapeRotation(double degrees)
{
    d->rotation = degrees;
    update();
}

bool NuvoProgressRing::isStartupAnimationEnabled() const
{
    return d->hasStartupAnimation;
}

void NuvoProgressRing::setStartupAnimationEnabled(bool enabled)
{
    d->hasStartupAnimation = enabled;
}

bool NuvoProgressRing::isDisapearAnimationEnabled() const
{
    return d->hasDisappearAnimation;
}

void NuvoProgressRing::setDisapearAnimationEnabled(bool enabled)
{
    d->hasDisappearAnimation = enabled;
}

double NuvoProgressRing::radiusScaler() const
{
    return d->radiusScaler;
}

void NuvoProgressRing::setRadiusScaler(double scaler)
{
    d->radiusScaler = scaler;
    update();
}

double NuvoProgressRing::painterOpacity() const
{
    return d->painterOpacity;
}

void NuvoProgressRing::setPainterOpacity(double opacity)
{
    d->painterOpacity = opacity;
    update();
}

QByteArray NuvoProgressRing::propRadiusScaler()
{
    return QByteArrayLiteral("radiusScaler");
}

QByteArray NuvoProgressRing::propPainterOpacity()
{
    return QByteArrayLiteral("painterOpacity");
}

void NuvoProgressRing::onValueChanged(int)
{
    // A longer number needs more space beside a small ring.
    if (isPercentageTextVisible())
        makeRoom();
}

QSize NuvoProgressRing::sizeHint() const
{
    return minimumSizeHint();
}

QSize NuvoProgressRing::minimumSizeHint() const
{
    return actualSize(QSize(2 * d->radius, 2 * d->radius));
}

QSize NuvoProgressRing::actualSize(const QSize& size) const
{
    if (!isPercentageTextVisible() || !isSmall(size.height()))
        return size;
    return QSize(scaled(TextDistance) + textWidth() + size.width(), size.height());
}

int NuvoProgressRing::textWidth() const
{
    // The displayed text may still be shorter than the one for the value.
    return qMax(fontMetrics().horizontalAdvance(percentageText()),
                fontMetrics().horizontalAdvance(textOf(percentageValue())));
}

void NuvoProgressRing::initStyleOption(KStyleOptionLiteProgress& option) const
{
    NuvoProgressWidget::initStyleOption(option);
    option.thickness = d->borderWidth;
    option.minimumLength = 2 * d->radius;
    option.inverted = d->direction == RD_CounterClockWise;
}

int NuvoProgressRing::getShapeMaxAvailableLength(const KStyleOptionLiteProgress* option) const
{
    return option && !option->rect.isEmpty() ? qMin(option->rect.width(), option->rect.height()) : 0;
}

QPointF NuvoProgressRing::getCenterPointF(const QRectF& rect)
{
    return rect.center();
}

QRect NuvoProgressRing::getShapeRect(const KStyleOptionLiteProgress* option) const
{
    const int length = getShapeMaxAvailableLength(option);
    if (length <= 0)
        return QRect();
    QRect square(option->rect.topLeft(), QSize(length, length));
    const int diameter = option->minimumLength;
    if (diameter >= 1 && diameter < length)
        square = kuiopt::calcCenterRect(square, QSize(diameter, diameter));
    // The space beside the ring is for the text.
    if (option->textVisible && isSmall(square.height()))
        square.moveLeft(option->rect.left());
    return QStyle::visualRect(option->direction, option->rect, square);
}

QRect NuvoProgressRing::getTextRect(const KStyleOptionLiteProgress* option) const
{
    if (!option || option->rect.isEmpty())
        return QRect();
    const QRect ring = getShapeRect(option);
    if (!isSmall(ring.height()))
        return ring;
    QRect rect = option->rect;
    rect.setLeft(rect.left() + scaled(TextDistance) + ring.width());
    rect.setWidth(qMin(rect.width(), textWidth())); // beside the ring, however wide the widget is
    // The ring isn't in the middle of a row that is higher than wide.
    rect.moveTop(rect.top() + ring.center().y() - rect.center().y());
    return QStyle::visualRect(option->direction, option->rect, rect);
}

void NuvoProgressRing::drawShape(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                                 double percentage) const
{
    if (!option || !painter || rect.isEmpty())
        return;
    const QPointF center = getCenterPointF(rect);
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    constexpr double disabledOpacity = 0.4;
    const double strength = option->state & QStyle::State_Enabled ? 1.0 : disabledOpacity;
    painter->setOpacity(painter->opacity() * qBound(0.0, d->painterOpacity, 1.0) * strength);
    rotateAbout(painter, center, d->rotation);
    drawBackground(option, painter, rect, percentage);
    if (isRoaming()) {
        const double roamed = option->roamingProgress * FullCircle;
        rotateAbout(painter, center, (option->inverted ? -roamed : roamed) - d->rotation);
    }
    drawProgress(option, painter, rect, percentage);
    painter->restore();
}

void NuvoProgressRing::drawBackground(const KStyleOptionLiteProgress* option, QPainter* painter,
                                      const QRect& rect, double) const
{
    const QBrush brush = getBackgroundBrush(option);
    if (!option || !painter || rect.isEmpty() || (!brush.gradient() && !brush.color().alpha()))
        return;
    const QRectF outer = d->outline(rect, option->rect);
    const double thickness = outer.width() * d->thicknessScaler;
    const QRectF inner = outer.adjusted(thickness, thickness, -thickness, -thickness);
    QPainterPath ring;
    ring.addEllipse(outer);
    if (inner.isValid())
        ring.addEllipse(inner);
    painter->fillPath(ring, brush);
}

void NuvoProgressRing::drawProgress(const KStyleOptionLiteProgress* option, QPainter* painter,
                                    const QRect& rect, double percentage) const
{
    if (!option || !painter || rect.isEmpty() || (percentage <= 0 && !isStartingPointVisible()))
        return;
    if (option->tailStyle)
        percentage = 0.9; // a long tail

    const QRectF outer = d->outline(rect, option->rect);
    const double sweep = (option->inverted ? FullCircle : -FullCircle) * percentage;
    const QBrush brush = getForegroundBrush(option);
    QPainterPath path;
    if (d->style == SS_SwipingFan) {
        path.moveTo(outer.center());
        path.arcTo(outer, TwelveOClock, sweep);
        path.closeSubpath();
        painter->fillPath(path, brush);
        return;
    }

    // Draw along the middle of the ring's band.
    const double thickness = outer.width() * d->thicknessScaler;
    const double half = thickness / 2;
    const QRectF middle = outer.adjusted(half, half, -half, -half);
    const bool isRound = d->style == SS_SideRoundedRing;
    const QPen pen(brush, thickness, Qt::SolidLine, isRound ? Qt::RoundCap : Qt::FlatCap);
    if (percentage <= 0) {
        painter->setPen(pen);
        if (isRound)
            painter->drawPoint(QPointF(middle.center().x(), middle.top()));
        return;
    }
    path.arcMoveTo(middle, TwelveOClock);
    path.arcTo(middle, TwelveOClock, sweep);
    painter->strokePath(path, pen);
}

QGradient NuvoProgressRing::tailTransparentGradient(const KStyleOptionLiteProgress* option,
                                                    const QColor& color) const
{
    if (!option || !color.isValid())
        return QLinearGradient();
    // The round end behind the start of the arc must be transparent, too.
    double roundEnd = 0;
    if (d->style == SS_SideRoundedRing)
        roundEnd = qMax(10.0, qRadiansToDegrees(std::atan2(d->thicknessScaler, 1 - d->thicknessScaler)));
    QConicalGradient gradient(getCenterPointF(getShapeRect(option)),
                              TwelveOClock + (option->inverted ? -roundEnd : roundEnd));
    gradient.setColorAt(option->inverted ? 1 : 0, color);
    gradient.setColorAt(option->inverted ? 0 : 1, Qt::transparent);
    return gradient;
}

void NuvoProgressRing::showEvent(QShowEvent* event)
{
    if (!d->wasShown && d->hasStartupAnimation)
        showStartupAnimation();
    d->wasShown = true;
    NuvoProgressWidget::showEvent(event);
}

int NuvoProgressRing::startupAnimationDuration() const
{
    return 400;
}

void NuvoProgressRing::showStartupAnimation()
{
    d->animate(startupAnimationDuration(), QEasingCurve::OutBack, 0.0, 1.0, 0.0, 1.0);
}

int NuvoProgressRing::disappearAnimationDuration() const
{
    return 300;
}

void NuvoProgressRing::showDisappearAnimation()
{
    d->hasDisappeared = true;
    d->animate(disappearAnimationDuration(), QEasingCurve::OutExpo, 1.0, 1.5, 1.0, 0.0);
}

void NuvoProgressRing::delayInformDisplayEnd()
{
    if (d->hasDisappearAnimation && disappearAnimationDuration() < informingDisplayEndDelayMSecs())
        showDisappearAnimation();
    NuvoProgressWidget::delayInformDisplayEnd();
}

void NuvoProgressRing::withdrawDisplayEnd()
{
    NuvoProgressWidget::withdrawDisplayEnd();
    if (!d->hasDisappeared)
        return;
    d->hasDisappeared = false;
    d->radiusAnimation.stop();
    d->opacityAnimation.stop();
    setRadiusScaler(1.0);
    setPainterOpacity(1.0);
}

#include "moc_NuvoProgressRing.cpp"
