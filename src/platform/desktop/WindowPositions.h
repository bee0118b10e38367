#pragma once

class QWindow;

namespace platform {

// From now on Qt always knows where the window is. Some window managers move only the frame that they have put
// around it, and tell the program when they are done with that, or not at all.
void trackPosition(QWindow* window);

} // namespace platform
