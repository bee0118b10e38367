#pragma once

#include "platform/Export.h"

#include <QPainterPath>
#include <QRect>

// The outlines of themed shapes. Corners are flags: 1 for top left, 2 for top right, 4 for bottom left, 8 for
// bottom right.
namespace KDrawHelper {

// Returns a rectangle with rounded corners. `radius` isn't limited to half of the rectangle's size.
CORVANE_EXPORT QPainterPath getBoundPath(const QRect& rect, int radius, int roundFlags);
CORVANE_EXPORT QPainterPath getBoundPathF(const QRectF& rect, double radius, int roundFlags);

// Returns a rectangle without its corner pixels, which looks round without antialiasing.
CORVANE_EXPORT QPainterPath getBoundPath2(const QRect& rect, int roundFlags = 15);

// Returns the area between an outline and one inside it. Faster than subtracting paths.
QPainterPath pathBetween(QPainterPath outer, const QPainterPath& inner);

// Returns the rounded area outside a corner, such as between a tab and the line below it.
CORVANE_EXPORT QPainterPath getOutterCornerArcPath(const QRect& rect, int size, Qt::Corner corner);

} // namespace KDrawHelper
