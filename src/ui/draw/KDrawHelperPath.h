#pragma once

#include "platform/Export.h"

#include <QPainterPath>
#include <QRect>

// The outlines of themed shapes. Round flags name corners: 1 top-left, 2 top-right, 4 bottom-left,
// 8 bottom-right.
namespace KDrawHelper {

// The radius isn't limited to half the rectangle.
CORVANE_EXPORT QPainterPath getBoundPath(const QRect& rect, int radius, int roundFlags);
CORVANE_EXPORT QPainterPath getBoundPathF(const QRectF& rect, double radius, int roundFlags);

// Corners that lack one pixel, for a round look without antialiasing.
CORVANE_EXPORT QPainterPath getBoundPath2(const QRect& rect, int roundFlags = 15);

// What lies between an outline and one inside it, without the cost of subtracting paths.
QPainterPath pathBetween(QPainterPath outer, const QPainterPath& inner);

// The fillet outside a corner, as between a tab and the line that it stands on.
CORVANE_EXPORT QPainterPath getOutterCornerArcPath(const QRect& rect, int size, Qt::Corner corner);

} // namespace KDrawHelper
