#include "ui/draw/ShadowDrawing.h"

#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"

#include <QPainter>
#include <QPainterPath>

#include <algorithm>
#include <functional>

namespace {

QColor faded(QColor color, double opacity)
{
    color.setAlpha(int(color.alpha() * opacity));
    return color;
}

// Draws the shadow between the corner of the window's rectangle and its rounded outline.
void drawInnerCorner(QPainter* painter, const QPointF& corner, const QPointF& circle, int radius,
                     int startAngle, const QRadialGradient& gradient)
{
    QPainterPath piece(corner);
    piece.arcTo(circle.x(), circle.y(), 2 * radius, 2 * radius, startAngle, 90);
    painter->fillPath(piece, gradient);
}

void drawSides(const NuvoStyleOptionShadowBorder& shadow, const QRect& rect, int depth, QPainter* painter)
{
    const int sideWidth = rect.width() - 2 * depth - 1;
    const int sideHeight = rect.height() - 2 * depth - 1;
    const struct
    {
        const QLinearGradient& edge;
        const QRadialGradient &start, &end;
        QRect strip;
        int blend;
        NuvoStyle::ShadowSide side;
    } sides[] = {
        {shadow.leftGradient, shadow.topLeftGradient, shadow.bottomLeftGradient,
         QRect(rect.left() + 1, rect.top() + depth, depth - 1, sideHeight), shadow.blendLeft,
         NuvoStyle::ShadowAtLeft},
        {shadow.topGradient, shadow.topLeftGradient, shadow.topRightGradient,
         QRect(rect.left() + depth, rect.top() + 1, sideWidth, depth - 1), shadow.blendTop,
         NuvoStyle::ShadowAtTop},
        {shadow.rightGradient, shadow.bottomRightGradient, shadow.topRightGradient,
         QRect(rect.right() - depth + 1, rect.top() + depth, depth - 1, sideHeight), shadow.blendRight,
         NuvoStyle::ShadowAtRight},
        {shadow.bottomGradient, shadow.bottomRightGradient, shadow.bottomLeftGradient,
         QRect(rect.left() + depth, rect.bottom() + 1 - depth, sideWidth, depth), shadow.blendBottom,
         NuvoStyle::ShadowAtBottom},
    };
    for (const auto& side : sides) {
        if (!stopsOf(side.edge).isEmpty())
            NuvoStyle::drawShadowBorder(painter, side.edge, side.start, side.end, shadow.opacity,
                                        shadow.drawInnerLine, side.strip, side.blend, side.side);
    }
}

using DrawCorner = std::function<void(const QRect& square, const QRadialGradient& gradient)>;

void drawCorners(const NuvoStyleOptionShadowBorder& shadow, const QRect& rect, int depth, QPainter* painter,
                 const DrawCorner& drawCorner)
{
    const QPoint topLeft = rect.topLeft() + QPoint(depth, depth);
    const QPoint bottomRight = rect.bottomRight() + QPoint(1 - depth, 1 - depth);
    const int radius = shadow.radius;
    const int diameter = 2 * radius;
    const struct
    {
        const QRadialGradient& outer;
        QRect square;
        const QRadialGradient& inner;
        QPoint corner;
        QPoint circle;
        int startAngle;
    } corners[] = {
        {shadow.topLeftGradient, QRect(rect.left() + 1, rect.top() + 1, depth - 1, depth - 1),
         shadow.topLeftInnerGradient, topLeft, topLeft, 90},
        {shadow.topRightGradient, QRect(rect.right() - depth, rect.top() + 1, depth - 1, depth - 1),
         shadow.topRightInnerGradient, QPoint(bottomRight.x(), topLeft.y()),
         QPoint(bottomRight.x() - diameter, topLeft.y()), 0},
        {shadow.bottomLeftGradient, QRect(rect.left() + 1, rect.bottom() - depth, depth - 1, depth),
         shadow.bottomLeftInnerGradient, QPoint(topLeft.x(), bottomRight.y()),
         QPoint(topLeft.x(), bottomRight.y() - diameter), 180},
        {shadow.bottomRightGradient, QRect(rect.right() - depth, rect.bottom() - depth, depth - 1, depth),
         shadow.bottomRightInnerGradient, bottomRight, bottomRight - QPoint(diameter, diameter), 270},
    };
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    for (const auto& corner : corners) {
        if (stopsOf(corner.outer).isEmpty())
            continue;
        drawCorner(corner.square, corner.outer);
        if (radius > 0 && !stopsOf(corner.inner).isEmpty())
            drawInnerCorner(painter, corner.corner, corner.circle, radius, corner.startAngle, corner.inner);
    }
    painter->restore();
}

} // namespace

QGradientStops stopsOf(const QGradient& gradient)
{
    const QGradientStops stops = gradient.stops();
    return stops == QGradient().stops() ? QGradientStops() : stops;
}

void NuvoStyle::_drawShadowBorderNormalStyle(const NuvoStyleOptionShadowBorder* option,
                                             QPainter* painter) const
{
    if (!option || !painter)
        return;
    const int depth = qMax(0, option->shadowWidth);
    QRect rect = option->rect;
    if (option->outside)
        rect = rect.adjusted(-depth, -depth, depth, depth).translated(option->shadowOffset);
    drawSides(*option, rect, depth, painter);
    drawCorners(*option, rect, depth, painter, [&](const QRect& square, const QRadialGradient& gradient) {
        _drawShadowCorner(painter, square, gradient, option->opacity);
    });
}

void NuvoStyle::_drawShadowCorner(QPainter* painter, const QRect& square, QRadialGradient gradient,
                                  double opacity) const
{
    QGradientStops stops = stopsOf(gradient);
    for (QGradientStop& stop : stops)
        stop.second = faded(stop.second, opacity);
    gradient.setStops(stops);
    painter->fillRect(square.adjusted(1, 1, 0, 0), gradient);
}

QColor NuvoStyle::_getColorFromGradient(const QGradient& gradient, double position)
{
    const QGradientStops stops = stopsOf(gradient);
    if (stops.isEmpty())
        return QColor();
    const auto next = std::find_if(stops.begin(), stops.end(),
                                   [position](const QGradientStop& stop) { return stop.first >= position; });
    if (next == stops.end())
        return stops.last().second;
    QColor color = next->second;
    if (next == stops.begin())
        return color;
    const auto previous = next - 1;
    const int alpha = previous->second.alpha();
    color.setAlpha(int(
        (color.alpha() - alpha) * (position - previous->first) / (next->first - previous->first) + alpha));
    return color;
}

void NuvoStyle::drawShadowBorder(QPainter* painter, const QGradient& edge, const QGradient& startCorner,
                                 const QGradient& endCorner, double opacity, bool drawInnerLine,
                                 const QRect& rect, int blend, int side)
{
    const bool upright = side == ShadowAtLeft || side == ShadowAtRight;
    const int depth = upright ? rect.width() : rect.height();
    const int length = upright ? rect.height() : rect.width();
    // A side that is too short for both blends isn't drawn.
    if (!painter || length <= 0 || blend < 0 || blend > length)
        return;

    const auto lineAt = [&](int step) {
        switch (side) {
        case ShadowAtLeft:
            return QRect(rect.left() + step, rect.top(), 1, length + 1);
        case ShadowAtTop:
            return QRect(rect.left(), rect.top() + step, length + 1, 1);
        case ShadowAtRight:
            return QRect(rect.right() - step, rect.top(), 1, length + 1);
        default:
            return QRect(rect.left(), rect.bottom() - step, length + 1, 1);
        }
    };
    const double blendAtStart = double(blend) / length;
    const double blendAtEnd = double(length - blend) / length;
    // At the left and top, the start corner is the upper or left one. At the other sides, it is the lower or
    // right one.
    const bool reversed = side == ShadowAtRight || side == ShadowAtBottom;

    const bool blendsStart = !stopsOf(startCorner).isEmpty();
    const bool blendsEnd = !stopsOf(endCorner).isEmpty();
    for (int step = 0; step < depth; ++step) {
        const double position = 1.0 - double(step) / depth;
        const auto colorIn = [&](const QGradient& gradient) {
            return faded(_getColorFromGradient(gradient, position), opacity);
        };
        const QColor color = colorIn(edge);
        const QRect line = lineAt(step);
        const QPointF start = line.topLeft();
        const QPointF end =
            upright ? QPointF(line.left(), line.bottom() + 1) : QPointF(line.right() + 1, line.top());
        QLinearGradient gradient(reversed ? end : start, reversed ? start : end);
        gradient.setColorAt(0, blendsStart ? colorIn(startCorner) : color);
        gradient.setColorAt(1, blendsEnd ? colorIn(endCorner) : color);
        if (blendsStart)
            gradient.setColorAt(blendAtStart, color);
        if (blendsEnd)
            gradient.setColorAt(blendAtEnd, color);
        painter->fillRect(line, gradient);
        if (drawInnerLine && step == depth - 1)
            painter->fillRect(lineAt(depth), gradient);
    }
}
