#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QPoint>
#include <QRect>
#include <QSize>

// Calculations with rectangles and sizes for layouts in a widget. Halves are truncated toward zero.
namespace kuiopt {

// Returns a rectangle of the given size in the centre of `rect`. calcHCenterRect() and calcVCenterRect()
// change only one direction.
CORVANE_EXPORT QRect calcCenterRect(const QRect& rect, const QSize& size);
CORVANE_EXPORT QRectF calcCenterRectF(const QRectF& rect, const QSizeF& size);
CORVANE_EXPORT QRect calcHCenterRect(const QRect& rect, int width);
CORVANE_EXPORT QRectF calcHCenterRectF(const QRectF& rect, double width);
CORVANE_EXPORT QRect calcVCenterRect(const QRect& rect, int height);
CORVANE_EXPORT QRectF calcVCenterRectF(const QRectF& rect, double height);
CORVANE_EXPORT QRect calcRectFromCenter(const QPoint& center, unsigned radiusX, unsigned radiusY);
CORVANE_EXPORT QRectF calcRectFromCenter(const QPointF& center, double radiusX, double radiusY);

// Returns `rect` without a frame of the given width. A negative width adds the frame.
inline QRect shrunk(const QRect& rect, int width)
{
    return rect.adjusted(width, width, -width, -width);
}
inline QRectF shrunk(const QRectF& rect, double width)
{
    return rect.adjusted(width, width, -width, -width);
}

// Returns a rectangle of the given size, aligned in `rect`. In a direction without an alignment, it fills
// `rect`.
CORVANE_EXPORT QRect calcSubRect(const QRect& rect, const QSize& size, Qt::Alignment alignment);
CORVANE_EXPORT QRectF calcSubRect(const QRectF& rect, const QSizeF& size, Qt::Alignment alignment);

// Cuts a strip off `rect` and returns it. If a size is given, returns a rectangle of that size in the centre
// of the strip.
CORVANE_EXPORT QRect cutRectLeft(QRect& rect, int width);
CORVANE_EXPORT QRect cutRectRight(QRect& rect, int width);
CORVANE_EXPORT QRect cutRectTop(QRect& rect, int height);
CORVANE_EXPORT QRect cutRectBottom(QRect& rect, int height);
CORVANE_EXPORT QRect cutRectLeft(QRect& rect, const QSize& size);
CORVANE_EXPORT QRect cutRectRight(QRect& rect, const QSize& size);
CORVANE_EXPORT QRect cutRectTop(QRect& rect, const QSize& size);
CORVANE_EXPORT QRect cutRectBottom(QRect& rect, const QSize& size);

// Returns the size of two items side by side.
CORVANE_EXPORT QSize horzCombineSize(const QSize& a, const QSize& b);
// Returns the size of two items one above the other.
CORVANE_EXPORT QSize vertCombineSize(const QSize& a, const QSize& b);

// A rectangle of native window interfaces, defined by its edges.
struct RECT
{
    long left, top, right, bottom;
};
// Returns the edges of `rect`. `right` and `bottom` are the positions of the last pixels inside, so
// RECT2QRect() isn't the inverse function.
CORVANE_EXPORT RECT QRect2RECT(const QRect& rect);
// Returns the rectangle between the edges. right and bottom are the positions of the first pixels outside.
CORVANE_EXPORT QRect RECT2QRect(const RECT& rect);

CORVANE_EXPORT QSize operator+(const QSize& size, const QMargins& margins);
CORVANE_EXPORT QSize operator-(const QSize& size, const QMargins& margins);
CORVANE_EXPORT QSize operator+=(QSize& size, const QMargins& margins);
CORVANE_EXPORT QSize operator-=(QSize& size, const QMargins& margins);

} // namespace kuiopt
