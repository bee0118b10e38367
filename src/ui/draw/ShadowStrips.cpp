#include "ui/draw/ShadowDrawing.h"

#include "ui/draw/NuvoStyle.h"
#include "ui/draw/NuvoStyleOptionShadowBorder.h"

#include <QPainter>
#include <QPainterPath>

#include <algorithm>

namespace {

QColor faded(QColor color, double opacity)
{
    color.setAlpha(int(color.alpha() * opacity));
    return color;
}

// Only the alpha is interpolated: a shadow has one colour a stop.
QColor colorFromGradient(const QGradientStops& stops, double position)
{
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

void drawCorner(QPainter* painter, const QRect& square, QRadialGradient gradient, double opacity)
{
    QGradientStops stops = gradient.stops();
    for (QGradientStop& stop : stops)
        stop.second = faded(stop.second, opacity);
    gradient.setStops(stops);
    painter->fillRect(square.adjusted(1, 1, 0, 0), gradient);
}

// The piece between the square corner of the window's rectangle and its round outline.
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
        if (!side.edge.stops().isEmpty())
            NuvoStyle::drawShadowBorder(painter, side.edge, side.start, side.end, shadow.opacity,
                                        shadow.drawInnerLine, side.strip, side.blend, side.side);
    }
}

void drawCorners(const NuvoStyleOptionShadowBorder& shadow, const QRect& rect, int depth, QPainter* painter)
{
    // Of the window.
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
        if (corner.outer.stops().isEmpty())
            continue;
        drawCorner(painter, corner.square, corner.outer, shadow.opacity);
        if (radius > 0)
            drawInnerCorner(painter, corner.corner, corner.circle, radius, corner.startAngle, corner.inner);
    }
    painter->restore();
}

} // namespace

int shadowDepth(const NuvoStyleOptionShadowBorder& shadow)
{
    return qMax(0, shadow.shadowWidth);
}

void drawShadowStrips(const NuvoStyleOptionShadowBorder& shadow, QPainter* painter)
{
    const int depth = shadowDepth(shadow);
    QRect rect = shadow.rect;
    if (shadow.outside)
        rect = rect.adjusted(-depth, -depth, depth, depth).translated(shadow.shadowOffset);
    drawSides(shadow, rect, depth, painter);
    drawCorners(shadow, rect, depth, painter);
}

void NuvoStyle::drawShadowBorder(QPainter* painter, const QGradient& edge, const QGradient& startCorner,
                                 const QGradient& endCorner, double opacity, bool drawInnerLine,
                                 const QRect& rect, int blend, int side)
{
    const bool upright = side == ShadowAtLeft || side == ShadowAtRight;
    const int depth = upright ? rect.width() : rect.height();
    const int length = upright ? rect.height() : rect.width();
    // A strip too short for both blends isn't drawn.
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
    // The start corner is the upper or left one at the left and top, and the lower or right one opposite.
    const bool reversed = side == ShadowAtRight || side == ShadowAtBottom;

    const QGradientStops edgeStops = edge.stops();
    const QGradientStops startStops = startCorner.stops();
    const QGradientStops endStops = endCorner.stops();
    for (int step = 0; step < depth; ++step) {
        const double position = 1.0 - double(step) / depth;
        const auto colorIn = [&](const QGradientStops& stops) {
            return faded(colorFromGradient(stops, position), opacity);
        };
        const QColor color = colorIn(edgeStops);
        const QRect line = lineAt(step);
        const QPointF start = line.topLeft();
        const QPointF end =
            upright ? QPointF(line.left(), line.bottom() + 1) : QPointF(line.right() + 1, line.top());
        QLinearGradient gradient(reversed ? end : start, reversed ? start : end);
        gradient.setColorAt(0, startStops.isEmpty() ? color : colorIn(startStops));
        gradient.setColorAt(1, endStops.isEmpty() ? color : colorIn(endStops));
        if (!startStops.isEmpty())
            gradient.setColorAt(blendAtStart, color);
        if (!endStops.isEmpty())
            gradient.setColorAt(blendAtEnd, color);
        painter->fillRect(line, gradient);
        if (drawInnerLine && step == depth - 1)
            painter->fillRect(lineAt(depth), gradient);
    }
}
