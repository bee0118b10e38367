#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QPoint>
#include <QRect>

// Returns a value between from and to. A progress below 0 or above 1 extrapolates. Whole numbers are
// truncated toward zero.
namespace KMorphHelpFunc {

CORVANE_EXPORT double interpolate(double from, double to, double progress);
CORVANE_EXPORT int interpolate(int from, int to, double progress);
CORVANE_EXPORT QPoint interpolate(const QPoint& from, const QPoint& to, double progress);
// Interpolates between the rectangles' edges, not between their sizes.
CORVANE_EXPORT QRect interpolate(const QRect& from, const QRect& to, double progress);
CORVANE_EXPORT QColor interpolate(const QColor& from, const QColor& to, double progress);

} // namespace KMorphHelpFunc
