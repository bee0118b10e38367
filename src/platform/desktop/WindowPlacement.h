#pragma once

#include "platform/Export.h"

#include <Qt>

class QPoint;
class QRegion;
class QWindow;

// What a window that accompanies another one needs of the window system.
namespace platform {

// Whether a program may say where its windows go.
CORVANE_EXPORT bool canPlaceWindows();

// Whether a translucent window can lie exactly over another one of the program and follow it.
CORVANE_EXPORT bool canCoverWindows();

// Puts the window directly below the other. For menus and the like: the window manager arranges all others.
CORVANE_EXPORT void stackBelow(const QWindow& window, quintptr otherHandle);

// Keeps the window out of the desktop's list of windows. To be called before it shows.
CORVANE_EXPORT void leaveWindowList(const QWindow& window);

// The mouse reaches the window only in this part of it; elsewhere it reaches what lies below.
CORVANE_EXPORT void setMouseRegion(const QWindow& window, const QRegion& region);

// The window manager resizes the window with the mouse, which was pressed there on the screen, on whatever
// window. False where nobody does that.
CORVANE_EXPORT bool startResizing(QWindow& window, Qt::Edges edges, const QPoint& mouse);

// The window manager moves or resizes the window by the arrow keys and the mouse, until Return or a click.
// Where canMoveByKeys is false, nobody does that.
CORVANE_EXPORT bool canMoveByKeys();
CORVANE_EXPORT void startMovingByKeys(const QWindow& window);
CORVANE_EXPORT void startResizingByKeys(const QWindow& window);

} // namespace platform
