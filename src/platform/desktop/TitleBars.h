#pragma once

#include "platform/Export.h"

namespace platform {

// Asks the window manager for dark or light title bars on the program's windows, those to come included.
// False where windows can't tell their wish; a window manager may still ignore it.
CORVANE_TEST_EXPORT bool setDarkTitleBars(bool dark);

} // namespace platform
