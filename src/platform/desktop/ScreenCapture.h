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
    QRect geometry; // the screen's, as widgets see it
    QImage image;   // in the screen's own pixels
};

// Every screen as it looks now. On Wayland the desktop takes the pictures and may ask the user first; events
// are handled meanwhile, the user's input isn't. Empty when the user refuses or the desktop can't. For the
// GUI thread.
CORVANE_EXPORT QVector<ScreenPicture> captureScreens();

// Whether a colour of the screen is picked by the desktop itself, as on Wayland, where no program can cover
// the others' windows.
bool desktopPicksColors();
// Lets the user pick one there; invalid when that came to nothing. Handles events as captureScreens does.
CORVANE_TEST_EXPORT QColor pickColorOnDesktop();

// Keeps a window out of them, or lets it in again. Answers 0, or the system's error number when it can't be
// done: no window system here knows of such windows yet.
int excludeFromCaptures(const QWidget& window, bool isExcluded);

} // namespace platform
