/*
 * Places, splits and combines rectangles and sizes by plain arithmetic, without shared state.
 * Centring in one direction passes the full extent of the other one to calcCenterRect() or
 * calcCenterRectF(). The cutting functions shrink the caller's rectangle and return the removed
 * part, so a layout can be built by calling them one after another. Nothing is clamped: a size
 * larger than its rectangle sticks out, and cutting off too much leaves a negative width or
 * height.
 */
#include "ui/draw/kuiopt.h"

#include <cmath>

namespace {

// The size is set before the move, because moveBottom() and moveRight() derive the opposite edge
// from it. If several flags of a direction are set, top wins over bottom, left over right, and
// centring comes last.
template<typename Rect, typename Size>
Rect alignedRect(const Rect& rect, const Size& size, Qt::Alignment alignment)
{
    Rect result = rect;
    if (alignment & (Qt::AlignTop | Qt::AlignBottom | Qt::AlignVCenter))
        result.setHeight(size.height());
    if (alignment & Qt::AlignTop)
        result.moveTop(rect.top());
    else if (alignment & Qt::AlignBottom)
        result.moveBottom(rect.bottom());
    else if (alignment & Qt::AlignVCenter) // in whole pixels, even in a QRectF
        result.moveTop(rect.top() + int((rect.height() - size.height()) / 2));

    // Unlike the vertical centre, the horizontal one keeps fractions in a QRectF: a width of 5 in
    // 10 starts at 2.5, a height of 5 in 10 at 2.
    if (alignment & (Qt::AlignLeft | Qt::AlignRight | Qt::AlignHCenter))
        result.setWidth(size.width());
    if (alignment & Qt::AlignLeft)
        result.moveLeft(rect.left());
    else if (alignment & Qt::AlignRight)
        result.moveRight(rect.right());
    else if (alignment & Qt::AlignHCenter)
        result.moveLeft(rect.left() + (rect.width() - size.width()) / 2);
    return result;
}

} // namespace

namespace kuiopt {

QRect calcCenterRect(const QRect& rect, const QSize& size)
{
    return QRect(
        QPoint(rect.x() + (rect.width() - size.width()) / 2, rect.y() + (rect.height() - size.height()) / 2),
        size);
}

QRectF calcCenterRectF(const QRectF& rect, const QSizeF& size)
{
    return QRectF(
        QPointF(rect.x() + (rect.width() - size.width()) / 2, rect.y() + (rect.height() - size.height()) / 2),
        size);
}

QRect calcHCenterRect(const QRect& rect, int width)
{
    return calcCenterRect(rect, QSize(width, rect.height()));
}

QRectF calcHCenterRectF(const QRectF& rect, double width)
{
    return calcCenterRectF(rect, QSizeF(width, rect.height()));
}

QRect calcVCenterRect(const QRect& rect, int height)
{
    return calcCenterRect(rect, QSize(rect.width(), height));
}

QRectF calcVCenterRectF(const QRectF& rect, double height)
{
    return calcCenterRectF(rect, QSizeF(rect.width(), height));
}

// Covers the pixels from center - radius to center + radius - 1: 10 with a radius of 3 gives 7 to
// 12.
QRect calcRectFromCenter(const QPoint& center, unsigned radiusX, unsigned radiusY)
{
    return QRect(center.x() - int(radiusX), center.y() - int(radiusY), 2 * int(radiusX), 2 * int(radiusY));
}

// A negative radius counts as a positive one.
QRectF calcRectFromCenter(const QPointF& center, double radiusX, double radiusY)
{
    const double x = std::abs(radiusX);
    const double y = std::abs(radiusY);
    return QRectF(center.x() - x, center.y() - y, 2 * x, 2 * y);
}

QRect calcSubRect(const QRect& rect, const QSize& size, Qt::Alignment alignment)
{
    return alignedRect(rect, size, alignment);
}

QRectF calcSubRect(const QRectF& rect, const QSizeF& size, Qt::Alignment alignment)
{
    return alignedRect(rect, size, alignment);
}

QRect cutRectLeft(QRect& rect, int width)
{
    // Taken before the edge moves. Cutting 3 from the pixels 0 to 9 returns 0 to 2 and leaves 3 to
    // 9.
    const QRect strip(rect.left(), rect.top(), width, rect.height());
    rect.setLeft(rect.left() + width);
    return strip;
}

QRect cutRectRight(QRect& rect, int width)
{
    // The edge moves first, and the strip begins one pixel after it. Cutting 3 from 0 to 9 leaves
    // 0 to 6 and returns 7 to 9.
    rect.setRight(rect.right() - width);
    return QRect(rect.right() + 1, rect.top(), width, rect.height());
}

QRect cutRectTop(QRect& rect, int height)
{
    const QRect strip(rect.left(), rect.top(), rect.width(), height);
    rect.setTop(rect.top() + height);
    return strip;
}

QRect cutRectBottom(QRect& rect, int height)
{
    rect.setBottom(rect.bottom() - height);
    return QRect(rect.left(), rect.bottom() + 1, rect.width(), height);
}

// Only the width is taken from `rect`. The height just centres the result within the strip.
QRect cutRectLeft(QRect& rect, const QSize& size)
{
    return calcCenterRect(cutRectLeft(rect, size.width()), size);
}

QRect cutRectRight(QRect& rect, const QSize& size)
{
    return calcCenterRect(cutRectRight(rect, size.width()), size);
}

QRect cutRectTop(QRect& rect, const QSize& size)
{
    return calcCenterRect(cutRectTop(rect, size.height()), size);
}

QRect cutRectBottom(QRect& rect, const QSize& size)
{
    return calcCenterRect(cutRectBottom(rect, size.height()), size);
}

QSize horzCombineSize(const QSize& a, const QSize& b)
{
    return QSize(a.width() + b.width(), qMax(a.height(), b.height()));
}

QSize vertCombineSize(const QSize& a, const QSize& b)
{
    return QSize(qMax(a.width(), b.width()), a.height() + b.height());
}

RECT QRect2RECT(const QRect& rect)
{
    return {rect.left(), rect.top(), rect.right(), rect.bottom()};
}

QRect RECT2QRect(const RECT& rect)
{
    // No pixel is added, so a width of 10 that went through QRect2RECT() comes back as 9.
    return QRect(int(rect.left), int(rect.top), int(rect.right - rect.left), int(rect.bottom - rect.top));
}

QSize operator+(const QSize& size, const QMargins& margins)
{
    return QSize(size.width() + margins.left() + margins.right(),
                 size.height() + margins.top() + margins.bottom());
}

QSize operator-(const QSize& size, const QMargins& margins)
{
    return size + -margins;
}

QSize operator+=(QSize& size, const QMargins& margins)
{
    return size = size + margins;
}

QSize operator-=(QSize& size, const QMargins& margins)
{
    return size = size - margins;
}

} // namespace kuiopt
