#pragma once

#include "platform/Export.h"

#include <QRect>
#include <QString>
#include <QVector>

namespace platform {

// A window of any program. Its geometry is in screen pixels.
struct TopLevelWindow
{
    quint64 handle;
    QRect rectangle;
};

// Returns the visible windows of all programs, without the desktop and its panels. The topmost is first. If
// the window system hides other programs' windows, returns an empty list.
CORVANE_TEST_EXPORT QVector<TopLevelWindow> topLevelWindows();

// Returns whether a window that a program has reported is visible. Its handle may now belong to another
// window, so its owner and process must match, too.
CORVANE_EXPORT bool isWindowVisible(quint64 handle, quint64 owner, qint64 processId);

// Returns the window that owns a window, for example a dialog's parent, or 0 if there is none or it is
// unknown.
quint64 ownerOf(quint64 handle);

// Creates a window that is never shown. With it, other programs can check whether this program's GUI thread
// responds. Returns 0 if the window system doesn't support this. GUI thread only.
quint64 createHiddenWindow(const QString& className, const QString& title);
void destroyHiddenWindow(quint64 handle);

} // namespace platform
