#include "ui/draw/KDrawHelperPath.h"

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

    const double diameter = 2 * radius;
    const double topLeft = roundFlags & 1 ? radius : 0;
    const double topRight = roundFlags & 2 ? radius : 0;
    const double bottomLeft = roundFlags & 4 ? radius : 0;
    const double bottomRight = roundFlags & 8 ? radius : 0;

    path.moveTo(rect.left() + topLeft, rect.top());
    if (roundFlags & 1)
        path.arcTo(rect.left(), rect.top(), diameter, diameter, 90, 90);
    path.lineTo(rect.left(), rect.bottom() - bottomLeft);
    if (roundFlags & 4)
        path.arcTo(rect.left(), rect.bottom() - diameter, diameter, diameter, 180, 90);
    path.lineTo(rect.right() - bottomRight, rect.bottom());
    if (roundFlags & 8)
        path.arcTo(rect.right() - diameter, rect.bottom() - diameter, diameter, diameter, 270, 90);
    path.lineTo(rect.right(), rect.top() + topRight);
    if (roundFlags & 2)
        path.arcTo(rect.right() - diameter, rect.top(), diameter, diameter, 0, 90);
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
        if (notched)
            outline << before << inner << after;
        else
            outline << square;
    };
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
    path.quadTo(point, point + QPointF(atLeft ? -size : size, 0));
    path.closeSubpath();
    return path;
}

} // namespace KDrawHelper
