#pragma once

#include "platform/Export.h"

#include <Qt>

class QPoint;
class QRegion;
class QWindow;

// Functions for a window that accompanies another window.
namespace platform {

// Returns whether programs can choose the position of their windows.
CORVANE_PART_EXPORT bool canPlaceWindows();

// Returns whether a translucent window can cover another window of the program exactly, and follow it.
bool canCoverWindows();

// Places `window` directly below the other window. Works only for menus and similar windows, because the
// window manager arranges all others.
void stackBelow(const QWindow& window, quintptr otherHandle);

// Excludes the window from the desktop's list of windows, and from those that take the keyboard's focus. Call
// before the window is shown.
void leaveWindowList(const QWindow& window);

// Limits the part of the window that receives mouse events. Elsewhere, the window below receives them.
void setMouseRegion(const QWindow& window, const QRegion& region);

// Lets the window manager resize the window with the mouse. `mouse` is the position on the screen at which
// the button was pressed, in any window. Returns false if the window manager doesn't support this.
bool startResizing(QWindow& window, Qt::Edges edges, const QPoint& mouse);

// Returns whether the window manager can move and resize a window with the arrow keys and the mouse, until
// the user presses Return or clicks.
CORVANE_PART_EXPORT bool canMoveByKeys();
CORVANE_PART_EXPORT void startMovingByKeys(const QWindow& window);
CORVANE_PART_EXPORT void startResizingByKeys(const QWindow& window);

} // namespace platform
