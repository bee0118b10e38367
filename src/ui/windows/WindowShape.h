#pragma once

#include <QRegion>

// The outlines that windows are cut to. A corner larger than half of a side is limited to it.

// For a mask.
QRegion roundedRegion(const QRect& rect, int radius);
// What a smooth round outline covers as a whole, without the pixels along it.
QRegion regionInsideRounded(const QRect& rect, int radius);

// Corners cut off at a slant, with a small step at either end of it.
QRegion cutRegion(const QRect& rect, int cut);
