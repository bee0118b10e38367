/*
 * Draws the progress widget and describes it to screen readers. paintEvent() fills a style option
 * from the widget, styledDraw() accepts one from a caller, and both end in draw(), which paints
 * the shape, then the text, then the extra part. The option carries the geometry, theme class and
 * tail, but the roaming state, the animated share and the text come from the widget itself, even
 * for a caller's option. Brushes start from a built-in colour, which the theme can replace.
 */
#include "ui/controls/NuvoProgressWidgetPrivate.h"
#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/KStyleOptionLiteProgress.h"

#include <QAccessibleWidget>
#include <QPainter>

using namespace KDrawHelper;

namespace {

const QString Background = QStringLiteral("background");

// Reports the widget as a read-only progress bar, which is why setCurrentValue() does nothing. The
// cast in progress() holds because the constructor takes no other kind of widget.
class AccessibleProgress : public QAccessibleWidget, public QAccessibleValueInterface
{
public:
    explicit AccessibleProgress(NuvoProgressWidget* progress)
        : QAccessibleWidget(progress, QAccessible::ProgressBar)
    {}

    void* interface_cast(QAccessible::InterfaceType type) override
    {
        // The cast must come before the conversion to void*: the value interface is the second
        // base and lies at another address than the object's start.
        if (type == QAccessible::ValueInterface)
            return static_cast<QAccessibleValueInterface*>(this);
        return QAccessibleWidget::interface_cast(type);
    }

    QString text(QAccessible::Text kind) const override
    {
        return kind == QAccessible::Value ? progress()->displayPercentageText()
                                          : QAccessibleWidget::text(kind);
    }

    QAccessible::State state() const override
    {
        QAccessible::State state = QAccessibleWidget::state();
        state.readOnly = true;
        state.busy = progress()->waitingAnimation() != NuvoProgressWidget::WA_None && progress()->isWaiting();
        return state;
    }

    QVariant currentValue() const override { return progress()->value(); }
    void setCurrentValue(const QVariant&) override {}
    QVariant minimumValue() const override { return progress()->minimum(); }
    QVariant maximumValue() const override { return progress()->maximum(); }
    QVariant minimumStepSize() const override { return 1; }

private:
    NuvoProgressWidget* progress() const { return static_cast<NuvoProgressWidget*>(widget()); }
};

} // namespace

void NuvoProgressWidget::Private::tellScreenReaders()
{
    installAccessibleFactory<NuvoProgressWidget, AccessibleProgress>();
}

void NuvoProgressWidget::initStyleOption(KStyleOptionLiteProgress& option) const
{
    option.initFrom(this);
    option.roundFlag = 15;
    // Half the shorter side gives round ends: 4 for a rectangle of 200 by 8.
    option.borderRadius = qMin(option.rect.width(), option.rect.height()) / 2;
    option.themeClass = themeClassName();
    option.minimum = d->minimum;
    option.maximum = d->maximum;
    option.value = d->value;
    option.textVisible = d->isTextVisible;
    option.roamingProgress = d->roamingProgress;
    if (!isRoaming())
        return;
    // The shape becomes shorter where the last sweep ends, or where a sweep slows down.
    const double length = waitingAnimationShapePercentage();
    const bool isEnding = d->roamingState == RS_DelayedRoaming || d->waitingAnimation == WA_TickedRoaming;
    // With a length of 0.3, shrinking starts at 0.7; at 0.85 the scale is 0.15 / 0.3 = 0.5, and at
    // 1 it is 0. The check of the length prevents a division by 0.
    if (isEnding && length > 0 && d->roamingProgress >= 1 - length)
        option.tailScale = qMax(1 - d->roamingProgress, 0.0) / length;
    option.tailStyle = d->hasTailStyle;
}

void NuvoProgressWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    KStyleOptionLiteProgress option;
    initStyleOption(option);
    draw(&option, &painter);
}

void NuvoProgressWidget::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    if (const auto* const progress = qstyleoption_cast<const KStyleOptionLiteProgress*>(option))
        draw(progress, painter);
}

void NuvoProgressWidget::draw(const KStyleOptionLiteProgress* option, QPainter* painter) const
{
    const QRect shapeRect = getShapeRect(option);
    if (!option || !painter || shapeRect.isEmpty())
        return;
    double percentage = getPercentage(option);
    if (isRoaming()) {
        percentage = waitingAnimationShapePercentage();
        // A ticked sweep keeps its length here though it has a tail scale; just the last sweep is
        // shortened, at a scale of 0.5 from 0.3 to 0.15.
        if (d->roamingState == RS_DelayedRoaming)
            percentage *= qBound(0.0, option->tailScale, 1.0);
    } else if (d->progressingAnimation != PA_None) {
        percentage = d->displayPercentage;
    }
    drawShape(option, painter, shapeRect, percentage);

    const QRect textRect = option->textVisible ? getTextRect(option) : QRect();
    if (!textRect.isEmpty())
        drawText(option, painter, textRect, percentage);
    drawExtra(option, painter, shapeRect, textRect, percentage);
}

void NuvoProgressWidget::drawText(const KStyleOptionLiteProgress* option, QPainter* painter,
                                  const QRect& rect, double) const
{
    // Qualified because the member of the same name hides the namespace's function. The text comes
    // from the widget, so the passed percentage is not needed.
    KDrawHelper::drawText(painter, rect, percentageText(), Qt::AlignCenter, font(), option->themeClass,
                          option, Qt::ElideNone);
}

void NuvoProgressWidget::drawExtra(const KStyleOptionLiteProgress*, QPainter*, const QRect&, const QRect&,
                                   double) const
{}

QRect NuvoProgressWidget::getTextRect(const KStyleOptionLiteProgress* option) const
{
    return option ? option->rect : QRect();
}

QBrush NuvoProgressWidget::getBackgroundBrush(const KStyleOptionLiteProgress* option) const
{
    const QColor usual(0xEB, 0xEE, 0xF2);
    if (!option || option->themeClass.isEmpty())
        return usual;
    // Depends on the chosen waiting animation, not on a running sweep, so the choice of background
    // stays the same when progress begins.
    const bool canWait = d->waitingAnimation != WA_None;
    QBrush brush(canWait ? QColor(Qt::transparent) : usual);
    getBrushFromTheme(option->themeClass, canWait ? "waiting-mode-" + Background : Background, brush);
    return brush;
}

QBrush NuvoProgressWidget::getForegroundBrush(const KStyleOptionLiteProgress* option) const
{
    QBrush brush(QColor(0x0A, 0x6C, 0xFF));
    if (!option)
        return brush;
    if (!option->themeClass.isEmpty()) {
        // The focus entry is asked for while roaming. If that lookup returns false, or no shape
        // roams, the highlight entry is asked for instead.
        const bool hasRoamingLook =
            isRoaming() &&
            getBrushFromTheme(option->themeClass, attachPropState(Background, StateFocus), brush);
        if (!hasRoamingLook)
            getBrushFromTheme(option->themeClass, attachPropState(Background, StateHighlight), brush);
    }
    // A gradient from the theme is left as it is; the tail is made from a plain colour.
    if (!option->tailStyle || brush.gradient())
        return brush;
    QColor color = brush.color();
    // Fades the head along with the shape: an alpha of 255 at a scale of 0.5 becomes 127.
    color.setAlpha(int(color.alpha() * qBound(0.0, option->tailScale, 1.0)));
    return tailTransparentGradient(option, color);
}

QGradient NuvoProgressWidget::tailTransparentGradient(const KStyleOptionLiteProgress* option,
                                                      const QColor& color) const
{
    QLinearGradient gradient;
    if (!option || !color.isValid())
        return gradient;
    // In this mode the default line from (0, 0) to (1, 1) spans the bounding box of what is
    // painted, from transparent at the top left to the colour at the bottom right. Returning a
    // plain QGradient loses nothing, as QLinearGradient adds no data.
    gradient.setCoordinateMode(QGradient::ObjectMode);
    gradient.setColorAt(0, Qt::transparent);
    gradient.setColorAt(1, color);
    return gradient;
}
