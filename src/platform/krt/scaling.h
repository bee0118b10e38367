#pragma once

#include "platform/Export.h"

namespace krt {

// Dots per inch as the desktop counts them, which includes the user's own scaling. 96 without a screen.
CORVANE_EXPORT double logicalDpiY();

// How many pixels a pixel of the design is on the primary screen, and a length of the design so scaled.
CORVANE_EXPORT double dpiScaled();
CORVANE_EXPORT double dpiScaledValue(double value);

} // namespace krt
