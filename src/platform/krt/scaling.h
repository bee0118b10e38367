#pragma once

#include "platform/Export.h"

namespace krt {

// Returns the desktop's resolution in dots per inch, including the user's scaling. Without a screen, returns
// 96.
CORVANE_EXPORT double logicalDpiY();

// Returns the number of screen pixels for a design pixel on the primary screen.
CORVANE_EXPORT double dpiScaled();
// Converts a length from design pixels to screen pixels.
CORVANE_EXPORT double dpiScaledValue(double value);

} // namespace krt
