#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QImage>
#include <QRect>
#include <QVector>

class QWidget;

namespace platform {

struct ScreenPicture
{
    QRect geometry; // the screen's geometry, in the widgets' units
    QImage image;   // in screen pixels
};

// Returns a screenshot of every screen. On Wayland, the desktop creates them and may ask the user first.
// Handles events meanwhile, except for the user's input. If the user refuses or the desktop doesn't support
// it, returns an empty list. GUI thread only.
CORVANE_EXPORT QVector<ScreenPicture> captureScreens();

// Returns whether only the desktop can pick a colour from the screen. Returns true on Wayland, where programs
// can't cover other programs' windows.
CORVANE_PART_EXPORT bool desktopPicksColors();
// Lets the user pick a colour with the desktop's own tool. If none is picked, returns an invalid colour.
// Handles events like captureScreens().
CORVANE_TEST_EXPORT QColor pickColorOnDesktop();

// Excludes a window from screenshots, or includes it again. Returns 0, or the system's error number if that
// isn't possible. No window system supports it yet.
int excludeFromCaptures(const QWidget& window, bool isExcluded);

} // namespace platform
