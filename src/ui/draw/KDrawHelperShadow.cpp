/*
 * Paints shadows from gradients that run from a box outwards. For a blurred shadow, the rectangle
 * is divided into corner squares, edge strips and a solid middle, which share one corner size so
 * that they meet without gaps or overlaps. A shadow without blur is a plain rounded rectangle.
 * List items use this for their focused state, while hovered, pressed and selected ones get a
 * filled path and a border. Separate functions work out the margins that a widget has to reserve.
 */
#include "ui/draw/KDrawHelperShadow.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperPath.h"

#include <QEasingCurve>
#include <QPainter>

using namespace KDrawHelper;

namespace {

constexpr int RampSteps = 5;

// Returns the colours of a shadow from the box outwards: solid at first, then fading along the curve.
QGradientStops shadowRamp(const QColor& color, const QEasingCurve& curve, int solidLength, int fadeLength)
{
    // The solid part is a fraction of the whole ramp: lengths of 4 and 12 give 0.25, and the first
    // fading stop follows at 0.25 + 0.75 * 0.2 = 0.4.
    const double start =
        solidLength > 0 && fadeLength > 0 ? double(solidLength) / (solidLength + fadeLength) : 0.0;
    QGradientStops stops = {{0.0, color}, {start, color}};
    for (int step = 1; step < RampSteps; ++step) {
        const double progress = double(step) / RampSteps;
        QColor faded = color;
        // Curves that overshoot return more than 1, which would make the alpha value negative.
        faded.setAlpha(qBound(0, int(color.alpha() * (1 - curve.valueForProgress(progress))), 255));
        stops.append({start + (1 - start) * progress, faded});
    }
    stops.append({1.0, Qt::transparent});
    return stops;
}

// Returns the side of the corner squares, which is also the depth of the edge strips. Radius 4 and
// margins of 8, 8, 8 and 12 give 16, but a rectangle of 100 x 20 limits that to 10, so that
// opposite corners don't overlap.
int cornerSize(const KDrawShadowArgs& shadow)
{
    const QMargins& margins = shadow.shadowMargins;
    int size = shadow.radius;
    if (margins.isNull())
        size += shadow.blurRadius;
    else
        size += qMax(qMax(margins.left(), margins.right()), qMax(margins.top(), margins.bottom()));
    return qMin(size, qMin(shadow.rect.width(), shadow.rect.height()) / 2);
}

void fillEdges(QPainter* painter, const QRect& rect, int corner, const QGradientStops& ramp)
{
    const QRect inner = rect.adjusted(corner, corner, -corner, -corner);
    // QRect::right() and bottom() are one less than these values and would move the strips one
    // pixel into the middle.
    const int right = inner.x() + inner.width();
    const int bottom = inner.y() + inner.height();
    const struct
    {
        QRect strip;
        QPoint start, end;
    } edges[] = {
        {QRect(inner.x(), rect.y(), inner.width(), corner), {inner.x(), inner.y()}, {inner.x(), rect.y()}},
        {QRect(rect.x(), inner.y(), corner, inner.height()), {inner.x(), inner.y()}, {rect.x(), inner.y()}},
        {QRect(right, inner.y(), corner, inner.height()), {right, inner.y()}, {right + corner, inner.y()}},
        {QRect(inner.x(), bottom, inner.width(), corner), {inner.x(), bottom}, {inner.x(), bottom + corner}},
    };
    for (const auto& edge : edges) {
        if (edge.strip.isEmpty())
            continue;
        QLinearGradient gradient(edge.start, edge.end);
        gradient.setStops(ramp);
        painter->fillRect(edge.strip, gradient);
    }
}

void fillCorners(QPainter* painter, const QRect& rect, int corner, const QGradientStops& ramp)
{
    if (corner <= 0)
        return;
    const int right = rect.x() + rect.width() - corner;
    const int bottom = rect.y() + rect.height() - corner;
    const struct
    {
        // `center` is the corner of the square nearest to the middle, where the ramp starts.
        // `outerCorner` is the top left point of the square, from which its QRect is built.
        QPoint center, outerCorner;
    } corners[] = {{{rect.x() + corner, rect.y() + corner}, {rect.x(), rect.y()}},
                   {{right, rect.y() + corner}, {right, rect.y()}},
                   {{rect.x() + corner, bottom}, {rect.x(), bottom}},
                   {{right, bottom}, {right, bottom}}};
    for (const auto& each : corners) {
        QRadialGradient gradient(each.center, corner);
        gradient.setStops(ramp);
        // The gradient is transparent outside its radius, so the square shows a quarter of a disc.
        painter->fillRect(QRect(each.outerCorner, QSize(corner, corner)), gradient);
    }
}

void drawItemShadow(QPainter* painter, const QString& themeClass, const QRect& rect, int radius)
{
    const int offsetX = getHintFromTheme(themeClass, "shadow-x-offset", 0);
    const int offsetY = getHintFromTheme(themeClass, "shadow-y-offset", 0);
    const int blur = getHintFromTheme(themeClass, "shadow-blur", 0);
    // The offset moves the shadow, so it takes from one side what it adds to the other: a blur of
    // 8 with a vertical offset of 2 gives 6 above and 10 below.
    const QMargins margins(blur - offsetX, blur - offsetY, blur + offsetX, blur + offsetY);

    KDrawShadowArgs shadow;
    shadow.radius = radius;
    shadow.renderHints = QPainter::Antialiasing;
    shadow.curve = QEasingCurve::OutSine;
    shadow.color = getColorFromTheme(themeClass, "shadow-color", QColor());
    shadow.rect = rect + margins;
    // An offset larger than the blur makes a margin negative. The rectangle may shrink on that
    // side, but the margins passed on stop at 0.
    shadow.shadowMargins = QMargins(qMax(margins.left(), 0), qMax(margins.top(), 0), qMax(margins.right(), 0),
                                    qMax(margins.bottom(), 0));

    QPainterPath around;
    around.addRect(shadow.rect);
    painter->save();
    // Leaves out the item's own shape, so that the shadow doesn't show through a translucent item.
    // Intersecting keeps the caller's clip in force.
    painter->setClipPath(around.subtracted(getBoundPath(rect, radius, AllCorners)), Qt::IntersectClip);
    drawShadowBorder(painter, shadow);
    painter->restore();
}

} // namespace

namespace KDrawHelper {

void drawShadowBorder(QPainter* painter, const KDrawShadowArgs& args)
{
    if (!painter || args.rect.isEmpty())
        return;
    const KDrawShadowArgs shadow = args; // copies are always complete
    painter->save();
    painter->setPen(Qt::NoPen);
    painter->setRenderHints(QPainter::RenderHints(shadow.renderHints));
    // Only this branch applies the offset. For a blurred shadow, the caller must have included it
    // in the rectangle.
    if (shadow.blurRadius == 0) {
        painter->setBrush(shadow.color);
        painter->drawRoundedRect(shadow.rect.translated(shadow.offsetX, shadow.offsetY), shadow.radius,
                                 shadow.radius);
    } else {
        const int corner = cornerSize(shadow);
        const QGradientStops ramp = shadowRamp(shadow.color, QEasingCurve(QEasingCurve::Type(shadow.curve)),
                                               shadow.radius + shadow.spreadRadius, shadow.blurRadius);
        fillEdges(painter, shadow.rect, corner, ramp);
        fillCorners(painter, shadow.rect, corner, ramp);
        const QRect inner = shadow.rect.adjusted(corner, corner, -corner, -corner);
        if (!inner.isEmpty())
            painter->fillRect(inner, shadow.color);
    }
    painter->restore();
}

void drawShadowBorder(QPainter* painter, const QString& themeClass, const QRect& rect,
                      const QMargins& margins)
{
    KDrawShadowArgs shadow(themeClass);
    shadow.blurRadius =
        shadow.radius + qMax(qMax(margins.left(), margins.right()), qMax(margins.top(), margins.bottom()));
    shadow.rect = rect;
    drawShadowBorder(painter, shadow);
}

QMargins contentsMarginsOfShadow(const KDrawShadowArgs& args)
{
    if (!args.shadowMargins.isNull())
        return args.shadowMargins;
    // A spread of 2, a blur of 10 and a vertical offset of 4 give margins of 8 above and 16 below.
    // The sides get 12 if there is no horizontal offset.
    const int extent = args.spreadRadius + args.blurRadius;
    return QMargins(extent - args.offsetX, extent - args.offsetY, extent + args.offsetX,
                    extent + args.offsetY);
}

QMargins contentsMarginsOfShadow(const QString& themeClass)
{
    return contentsMarginsOfShadow(KDrawShadowArgs(themeClass));
}

void drawListItemBackground(QPainter* painter, const QString& themeClass, const QRect& rect, State state,
                            int radius)
{
    const int scaledRadius = scaled(radius);
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    if (state == StateHover || state == StateDown || state == StateSelected) {
        const QColor color = getColorFromTheme(themeClass, attachPropState("background", state), QColor());
        // The fill is optional, as a theme may define just a border for a state.
        if (color.isValid())
            painter->fillPath(getBoundPath(rect, scaledRadius, AllCorners), color);
        drawRoundedRectBorder(*painter, rect, scaledRadius,
                              getColorFromTheme(themeClass, attachPropState("border", state), QColor()),
                              scaled(1));
    } else if (state == StateFocus) {
        drawItemShadow(painter, themeClass, rect, radius);
        painter->setPen(getColorFromTheme(themeClass, "background-focus", QColor()));
        // Half a pixel of inset puts a line of one pixel on pixel centres, which keeps it sharp
        // and inside the rectangle.
        painter->drawRoundedRect(QRectF(rect).adjusted(0.5, 0.5, -0.5, -0.5), scaledRadius, scaledRadius);
    }
    painter->restore();
}

} // namespace KDrawHelper
