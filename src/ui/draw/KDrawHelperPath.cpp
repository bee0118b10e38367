/*
 * Builds the outlines for backgrounds and borders: rectangles with round or notched corners,
 * rings, and the small area outside a round corner. The flags select the corners: 1 is top left, 2
 * top right, 4 bottom left and 8 bottom right, and 0 gives a plain rectangle. Integer rectangles
 * are extended to their true outer edge, which is one past QRect's right() and bottom().
 */
#include "ui/draw/KDrawHelperPath.h"

namespace {

// The distance between the ends of a quarter circle and its control points, in radii.
constexpr double QuarterCircle = 0.5522847498;

} // namespace

namespace KDrawHelper {

QPainterPath getBoundPath(const QRect& rect, int radius, int roundFlags)
{
    return getBoundPathF(QRectF(rect), radius, roundFlags);
}

QPainterPath getBoundPathF(const QRectF& rect, double radius, int roundFlags)
{
    QPainterPath path;
    if (!roundFlags) {
        path.addRect(rect);
        return path;
    }

    // Counter-clockwise. Each corner is the curve that arcTo() would add, without its slow trigonometry.
    const QPointF corners[] = {rect.topLeft(), rect.bottomLeft(), rect.bottomRight(), rect.topRight()};
    // before[i] leads from a corner to the point where its curve starts. The corners, these
    // offsets and the flags share one order and must be changed together.
    const QPointF before[] = {{radius, 0}, {0, -radius}, {-radius, 0}, {0, radius}};
    const int flags[] = {1, 4, 8, 2};
    path.moveTo(flags[0] & roundFlags ? corners[0] + before[0] : corners[0]);
    for (int i = 0; i < 4; ++i) {
        if (!(flags[i] & roundFlags) || radius <= 0) {
            path.lineTo(corners[i]);
            continue;
        }
        // The curve ends in the direction opposite to the next corner's offset. At the top left
        // with radius 10, it runs from (10, 0) to (0, 10), with control points near (4.5, 0) and
        // (0, 4.5).
        const QPointF after = -before[(i + 1) % 4];
        path.lineTo(corners[i] + before[i]);
        path.cubicTo(corners[i] + before[i] * (1 - QuarterCircle), corners[i] + after * (1 - QuarterCircle),
                     corners[i] + after);
    }
    // Adds the top edge, from the top right corner back to the start.
    path.closeSubpath();
    return path;
}

QPainterPath getBoundPath2(const QRect& rect, int roundFlags)
{
    QPainterPath path;
    if (!roundFlags) {
        path.addRect(QRectF(rect));
        return path;
    }

    const int left = rect.left();
    const int top = rect.top();
    const int right = rect.right() + 1;
    const int bottom = rect.bottom() + 1;
    QPolygonF outline;
    const auto corner = [&](bool notched, const QPointF& before, const QPointF& inner, const QPointF& after,
                            const QPointF& square) {
        // A notch cuts one unit square out of the corner. At the top left of a rectangle at (0,
        // 0), the points are (0, 1), (1, 1) and (1, 0).
        if (notched)
            outline << before << inner << after;
        else
            outline << square;
    };
    // The corners follow clockwise, so the flags are tested in the order 1, 2, 8, 4. Another order
    // would make the outline cross itself.
    corner(roundFlags & 1, QPointF(left, top + 1), QPointF(left + 1, top + 1), QPointF(left + 1, top),
           QPointF(left, top));
    corner(roundFlags & 2, QPointF(right - 1, top), QPointF(right - 1, top + 1), QPointF(right, top + 1),
           QPointF(right, top));
    corner(roundFlags & 8, QPointF(right, bottom - 1), QPointF(right - 1, bottom - 1),
           QPointF(right - 1, bottom), QPointF(right, bottom));
    corner(roundFlags & 4, QPointF(left + 1, bottom), QPointF(left + 1, bottom - 1),
           QPointF(left, bottom - 1), QPointF(left, bottom));
    path.addPolygon(outline);
    path.closeSubpath();
    return path;
}

QPainterPath pathBetween(QPainterPath outer, const QPainterPath& inner)
{
    // With the odd-even rule, QPainterPath's default, the inner path becomes a hole. It must lie
    // within the outer one, or the part outside would be filled too.
    outer.addPath(inner);
    return outer;
}

QPainterPath getOutterCornerArcPath(const QRect& rect, int size, Qt::Corner corner)
{
    QPainterPath path;
    if (!rect.isValid() || size < 1 || corner < Qt::TopLeftCorner || corner > Qt::BottomRightCorner)
        return path;

    const bool atLeft = corner == Qt::TopLeftCorner || corner == Qt::BottomLeftCorner;
    const bool atTop = corner == Qt::TopLeftCorner || corner == Qt::TopRightCorner;
    const QPointF point(atLeft ? rect.left() : rect.right() + 1, atTop ? rect.top() : rect.bottom() + 1);
    path.moveTo(point);
    path.lineTo(point + QPointF(0, atTop ? size : -size));
    // The corner itself is the control point, so the curve bends towards it. For size 8 at (0, 0),
    // the area lies between the corner and a curve from (0, 8) to (8, 0).
    path.quadTo(point, point + QPointF(atLeft ? -size : size, 0));
    path.closeSubpath();
    return path;
}

} // namespace KDrawHelper
