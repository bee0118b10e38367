#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QMargins>
#include <QRect>
#include <qwindowdefs.h>

class QWidget;

// Effects of the window system for single windows. If the desktop doesn't support an effect, the function for
// it returns false, null or an empty value and leaves the window unchanged.
class CORVANE_EXPORT KAeroManager
{
public:
    KAeroManager() = delete;

    static bool isCompositionEnabled();

    // Returns whether the window system can blur what is behind a window.
    static bool isSupportBlurWindow();
    static bool enableBlurBehindWindow(QWidget* window, bool enable);

    // Extends the window system's frame into the window.
    static bool extendFrameIntoClientArea(QWidget* window, int left, int right, int top, int bottom);
    static bool extendFrameIntoClientArea(QWidget* window, const QMargins& margins);
    static QRect getWindowSystemButtonRect(QWidget* window);

    // Gives the window round corners with the system's shadow.
    static bool enableRoundedRadiusWindow(QWidget* window, bool enable, bool noBorder);

    // Returns the window system's image of the window.
    static void* getSharedSurfaceHandle(WId window);
    // Passes a native message of a window's frame to the window system. Returns whether it has handled the
    // message.
    static bool DwmDefWindowProc(void* message, long* result);

    // Returns the colour of window frames.
    static QColor colorizatinColor();
};
