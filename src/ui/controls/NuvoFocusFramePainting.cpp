#include "ui/controls/NuvoFocusFramePrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QEasingCurve>
#include <QPainter>

namespace {

QRect shrunk(const QRect& rect, int width)
{
    return rect.marginsRemoved(QMargins() + width);
}

} // namespace

int NuvoFocusFrame::minLength(const QRect& rect)
{
    return rect.isEmpty() ? 0 : qMin(rect.width(), rect.height());
}

int NuvoFocusFrame::calculateBorderRadius(const QRect& rect) const
{
    const int least = scaled(
        KDrawHelper::getHintFromTheme(KDrawHelper::getObjectThemeClassName(this), "borderRadius_Min", 0));
    return qMax(least, qMin(d->maxBorderRadius, int(minLength(rect) * d->borderRadiusFactor)));
}

int NuvoFocusFrame::calculateShrinkingWidth(const QRect& rect) const
{
    constexpr int widest = 50;
    return qMax(0, qMin(scaled(widest), int(minLength(rect) * d->shrinkingGapFactor)));
}

// Where a container cuts the control off, as a scrolled area does, the ring ends too.
void NuvoFocusFrame::cutToSight()
{
    const auto onScreen = [](const QWidget* widget) {
        return QRect(widget->mapToGlobal(QPoint()), widget->size());
    };
    const QRect whole = onScreen(this);
    QRect seen = whole;
    const QWidget* holder = d->tracked;
    const QRect control = holder ? onScreen(holder) : QRect();
    while (holder && !holder->isWindow() && (holder = holder->parentWidget())) {
        const QRect room = onScreen(holder);
        if (control.left() < room.left())
            seen.setLeft(qMax(seen.left(), room.left()));
        if (control.top() < room.top())
            seen.setTop(qMax(seen.top(), room.top()));
        if (control.right() > room.right())
            seen.setRight(qMin(seen.right(), room.right()));
        if (control.bottom() > room.bottom())
            seen.setBottom(qMin(seen.bottom(), room.bottom()));
    }
    if (seen == whole)
        clearMask();
    else if (seen.isEmpty())
        setMask(QRect(-1, -1, 1, 1)); // An empty mask would be none.
    else
        setMask(seen.translated(-whole.topLeft()));
}

void NuvoFocusFrame::initStyleOption(KStyleOptionLiteWidget& option) const
{
    option.initFrom(this);
    option.contentsMargins = QMargins() + d->blurRadius;
    option.borderRadius = currentBorderRadius();
    option.roundFlag = d->roundFlag;
    option.themeClass = metaObject()->className();
}

void NuvoFocusFrame::paintEvent(QPaintEvent*)
{
    if (d->hiding)
        return;
    KStyleOptionLiteWidget option;
    initStyleOption(option);
    QPainter painter(this);
    if (!isFloatingMode())
        painter.setOpacity(opacity());
    draw(option, &painter);
}

void NuvoFocusFrame::draw(const KStyleOptionLiteWidget& option, QPainter* painter) const
{
    if (option.contentsMargins.isNull())
        return;
    const QString themeClass = KDrawHelper::getObjectThemeClassName(this);
    const auto color = [&](const QColor& given, const char* property, const char* fallback) {
        return given.isValid() ? given
                               : KDrawHelper::getColorFromTheme(themeClass, property, QColor(fallback));
    };
    painter->setPen(Qt::NoPen);
    painter->setBrush(Qt::NoBrush);
    painter->setRenderHint(QPainter::Antialiasing);

    const int blur = d->blurRadius;
    const QRect ring = shrunk(option.rect, blur);
    const QColor shadow = color(d->shadowColor, "shadow", "#763889FF");
    if (shadow.alpha() > 0 && blur > 0) {
        QPainterPath around;
        around.addRect(option.rect);
        painter->save();
        painter->setClipPath(around - KDrawHelper::getBoundPath(ring, option.borderRadius, option.roundFlag));
        KDrawHelper::KDrawShadowArgs args;
        args.radius = option.borderRadius;
        args.curve = QEasingCurve::OutCubic;
        args.offsetX = 0;
        args.blurRadius = blur;
        args.spreadRadius = 0;
        args.rect = option.rect;
        args.color = shadow;
        KDrawHelper::drawShadowBorder(painter, args);
        painter->restore();
    }

    const int width = scaled(1);
    const QColor border = color(d->outerBorderColor, "border", "#3B89FF");
    if (border.alpha() > 0)
        drawBorder(painter, border, width, option.borderRadius, ring);
    if (d->isInnerBorderEnabled)
        drawBorder(painter, color(d->innerBorderColor, "borderInner", "white"), width,
                   option.borderRadius - width, shrunk(ring, width));
}

void NuvoFocusFrame::drawBorder(QPainter* painter, const QColor& color, int width, int radius,
                                const QRect& rect) const
{
    const QPainterPath ring =
        KDrawHelper::getBoundPath(rect, qMax(0, radius), KDrawHelper::allCorners) -
        KDrawHelper::getBoundPath(shrunk(rect, width), qMax(0, radius - width), KDrawHelper::allCorners);
    if (ring.isEmpty())
        return;
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing, radius >= 1);
    painter->fillPath(ring, color);
    painter->restore();
}
