#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QMargins>
#include <QRect>
#include <qwindowdefs.h>

class QWidget;

// What the window system does for single windows beyond placing them. Everything may be asked of every
// desktop; one that doesn't offer it answers false, null or an empty value and leaves the window as it was.
class CORVANE_EXPORT KAeroManager
{
public:
    KAeroManager() = delete;

    static bool isCompositionEnabled();

    // The desktop behind a window, blurred by the window system.
    static bool isSupportBlurWindow();
    static bool enableBlurBehindWindow(QWidget* window, bool enable);

    // The window system's own frame, reaching into the window.
    static bool extendFrameIntoClientArea(QWidget* window, int left, int right, int top, int bottom);
    static bool extendFrameIntoClientArea(QWidget* window, const QMargins& margins);
    static QRect getWindowSystemButtonRect(QWidget* window);

    // Round corners with the system's own shadow.
    static bool enableRoundedRadiusWindow(QWidget* window, bool enable, bool noBorder);

    // The picture of a window as the window system keeps it.
    static void* getSharedSurfaceHandle(WId window);
    // Hands a native message of a window's frame to the window system; true when it has dealt with it.
    static bool DwmDefWindowProc(void* message, long* result);

    // The colour of the windows' frames.
    static QColor colorizatinColor();
};
