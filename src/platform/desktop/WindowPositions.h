#pragma once

#include "platform/Export.h"

class QWindow;

namespace platform {

// From now on Qt always knows where the window is. Some window managers move only the frame that they have put
// around it, and tell the program when they are done with that, or not at all.
CORVANE_EXPORT void trackPosition(QWindow* window);

} // namespace platform
