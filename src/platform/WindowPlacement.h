#pragma once

#include "platform/Export.h"

class QRegion;
class QWindow;

// What a window that accompanies another one needs of the window system.
namespace platform {

// Whether a program may say where its windows go.
CORVANE_EXPORT bool canPlaceWindows();

// Puts the window directly below the other. For menus and the like: the window manager arranges all others.
CORVANE_EXPORT void stackBelow(const QWindow& window, quintptr otherHandle);

// The mouse reaches the window only in this part of it; elsewhere it reaches what lies below.
CORVANE_EXPORT void setMouseRegion(const QWindow& window, const QRegion& region);

} // namespace platform
