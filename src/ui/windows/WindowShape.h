#pragma once

#include "platform/Export.h"

#include <QRegion>

// Returns the rectangle with round corners, for a window's mask. The radius is limited to half of the shorter
// side.
CORVANE_PART_EXPORT QRegion roundedRegion(const QRect& rect, int radius);
// Returns the part of a rounded rectangle whose pixels are fully covered, without the smooth ones along its
// outline.
QRegion regionInsideRounded(const QRect& rect, int radius);

// Returns the rectangle with corners that are cut off at a slant.
QRegion cutRegion(const QRect& rect, int cut);
