#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QRect>

// Returns the rectangle moved onto the screen, and made smaller if it is larger than the screen.
QRect fittedInto(QRect rect, const QRect& screen);

// Returns the window's rectangle. If it doesn't fit on its screen together with its shadow, returns a smaller
// one: window managers would push part of the window off the screen.
CORVANE_EXPORT QRect withRoomForShadow(const QRect& window, const QMargins& shadow);

// Returns where to open a dialog: at the same distance from its owner as the last dialog of this process, on
// the owner's screen and partly covering the owner. The first dialog is centred over its owner.
CORVANE_EXPORT QRect computeDialogRect(const QSize& minimum, const QRect& owner);
CORVANE_EXPORT void recordWindowOffset(const QRect& dialog, const QRect& owner);
