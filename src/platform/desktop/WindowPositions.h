#pragma once

#include "platform/Export.h"

#include <QObject>

class QWindow;

namespace platform {

// Reports what the window manager does with the frames that it has put around tracked windows. Qt doesn't
// notice if only the frame is hidden, for example with its workspace.
class WindowFrames : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    virtual bool isFrameShown(QWindow* window) const = 0;

Q_SIGNALS:
    void frameShown(QWindow* window, bool shown);
};

// Keeps the window's position in Qt up to date. Some window managers move only the frame around the window,
// and notify the program late or not at all. Returns the object that reports on the frame, or null if there
// are no frames. It is deleted with the application object.
CORVANE_PART_EXPORT WindowFrames* trackPosition(QWindow* window);

} // namespace platform
