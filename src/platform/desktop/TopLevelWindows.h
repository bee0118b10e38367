#pragma once

#include "platform/Export.h"

#include <QRect>
#include <QVector>

namespace platform {

// A window of any program, in the screen's own pixels.
struct TopLevelWindow
{
    quint64 handle;
    QRect rectangle;
};

// The visible windows of all programs, the topmost first, without the desktop and its panels. Empty where the
// window system doesn't show programs each other's windows.
CORVANE_TEST_EXPORT QVector<TopLevelWindow> topLevelWindows();

// Whether a window that a program has told of is to be seen: the handle may have been given away since, so
// the window it belongs to, if any, and its process have to be the same, too.
CORVANE_EXPORT bool isWindowVisible(quint64 handle, quint64 owner, qint64 processId);

} // namespace platform
