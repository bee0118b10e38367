#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QPoint>
#include <QRect>
#include <QSize>

// Arithmetic with rectangles and sizes, to lay out icons, arrows and text in a widget. Halves of whole
// numbers truncate toward zero.
namespace kuiopt {

// Centred in both directions, or in one while the other keeps the rectangle's extent.
CORVANE_EXPORT QRect calcCenterRect(const QRect& rect, const QSize& size);
CORVANE_EXPORT QRectF calcCenterRectF(const QRectF& rect, const QSizeF& size);
CORVANE_EXPORT QRect calcHCenterRect(const QRect& rect, int width);
CORVANE_EXPORT QRectF calcHCenterRectF(const QRectF& rect, double width);
CORVANE_EXPORT QRect calcVCenterRect(const QRect& rect, int height);
CORVANE_EXPORT QRectF calcVCenterRectF(const QRectF& rect, double height);
CORVANE_EXPORT QRect calcRectFromCenter(const QPoint& center, unsigned radiusX, unsigned radiusY);
CORVANE_EXPORT QRectF calcRectFromCenter(const QPointF& center, double radiusX, double radiusY);

// Returns the rectangle without a frame of that width; a negative width adds the frame.
inline QRect shrunk(const QRect& rect, int width)
{
    return rect.adjusted(width, width, -width, -width);
}
inline QRectF shrunk(const QRectF& rect, double width)
{
    return rect.adjusted(width, width, -width, -width);
}

// A size aligned in a rectangle. A direction without an alignment keeps the rectangle's extent.
CORVANE_EXPORT QRect calcSubRect(const QRect& rect, const QSize& size, Qt::Alignment alignment);
CORVANE_EXPORT QRectF calcSubRect(const QRectF& rect, const QSizeF& size, Qt::Alignment alignment);

// Take a strip off the rectangle and return it; with a size, the size centred in the strip.
CORVANE_EXPORT QRect cutRectLeft(QRect& rect, int width);
CORVANE_EXPORT QRect cutRectRight(QRect& rect, int width);
CORVANE_EXPORT QRect cutRectTop(QRect& rect, int height);
CORVANE_EXPORT QRect cutRectBottom(QRect& rect, int height);
CORVANE_EXPORT QRect cutRectLeft(QRect& rect, const QSize& size);
CORVANE_EXPORT QRect cutRectRight(QRect& rect, const QSize& size);
CORVANE_EXPORT QRect cutRectTop(QRect& rect, const QSize& size);
CORVANE_EXPORT QRect cutRectBottom(QRect& rect, const QSize& size);

// The room that two things need side by side, or one above the other.
CORVANE_EXPORT QSize horzCombineSize(const QSize& a, const QSize& b);
CORVANE_EXPORT QSize vertCombineSize(const QSize& a, const QSize& b);

// A rectangle in the form of native window interfaces, by its edges.
struct RECT
{
    long left, top, right, bottom;
};
// Writes the last pixels' coordinates, and reads the right and bottom as those of the first pixels outside:
// the two aren't inverse.
CORVANE_EXPORT RECT QRect2RECT(const QRect& rect);
CORVANE_EXPORT QRect RECT2QRect(const RECT& rect);

CORVANE_EXPORT QSize operator+(const QSize& size, const QMargins& margins);
CORVANE_EXPORT QSize operator-(const QSize& size, const QMargins& margins);
CORVANE_EXPORT QSize operator+=(QSize& size, const QMargins& margins);
CORVANE_EXPORT QSize operator-=(QSize& size, const QMargins& margins);

} // namespace kuiopt
