#pragma once

#include "platform/Export.h"

#include <QRect>
#include <QString>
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

// Returns the window that a window belongs to, such as a dialog's parent, or 0 if there is none or the window
// system doesn't say.
quint64 ownerOf(quint64 handle);

// Creates a window that is never shown. Other programs can ask whether the GUI thread answers it, which the
// window system calls a ping. Returns 0 where there are no such windows. GUI thread only.
quint64 createHiddenWindow(const QString& className, const QString& title);
void destroyHiddenWindow(quint64 handle);

} // namespace platform
