#pragma once

#include "platform/Export.h"

namespace platform {

// Asks the window manager for dark or light title bars on all current and future windows of the program.
// Returns false if the window system doesn't support this. The window manager may ignore it.
CORVANE_TEST_EXPORT bool setDarkTitleBars(bool dark);

} // namespace platform
