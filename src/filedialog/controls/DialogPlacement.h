#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QRect>

// Wholly on the screen, and smaller where it has to be.
QRect fittedInto(QRect rect, const QRect& screen);

// Returns the window's place as it is. If it is too large for its screen together with its shadow, returns a
// smaller one: window managers keep the shadow on the screen, too, and would push the window off it.
CORVANE_EXPORT QRect withRoomForShadow(const QRect& window, const QMargins& shadow);

// Where a dialog opens over the window that it belongs to: at the same place relative to it as the last one
// of this program, on the owner's screen, and never away from it. At first in its middle.
CORVANE_EXPORT QRect computeDialogRect(const QSize& minimum, const QRect& owner);
CORVANE_EXPORT void recordWindowOffset(const QRect& dialog, const QRect& owner);
