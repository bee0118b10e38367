#pragma once

#include <Qt>

class QPoint;
class QRegion;
class QWindow;

// What a window that accompanies another one needs of the window system.
namespace platform {

// Whether a program may say where its windows go.
bool canPlaceWindows();

// Whether a translucent window can lie exactly over another one of the program and follow it.
bool canCoverWindows();

// Puts the window directly below the other. For menus and the like: the window manager arranges all others.
void stackBelow(const QWindow& window, quintptr otherHandle);

// Keeps the window out of the desktop's list of windows. To be called before it shows.
void leaveWindowList(const QWindow& window);

// The mouse reaches the window only in this part of it; elsewhere it reaches what lies below.
void setMouseRegion(const QWindow& window, const QRegion& region);

// The window manager resizes the window with the mouse, which was pressed there on the screen, on whatever
// window. False where nobody does that.
bool startResizing(QWindow& window, Qt::Edges edges, const QPoint& mouse);

// The window manager moves or resizes the window by the arrow keys and the mouse, until Return or a click.
// Where canMoveByKeys is false, nobody does that.
bool canMoveByKeys();
void startMovingByKeys(const QWindow& window);
void startResizingByKeys(const QWindow& window);

} // namespace platform
