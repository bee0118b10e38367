#pragma once

class QWindow;

namespace platform {

// Keeps the window's position in Qt up to date. Some window managers move only the frame around the window,
// and notify the program late or not at all.
void trackPosition(QWindow* window);

} // namespace platform
