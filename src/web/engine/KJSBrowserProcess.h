#pragma once

#include "platform/Export.h"

#include <QString>

// Starts the small process that the suite's programs share for their browsers: once for each pipe, however
// many programs ask at the same time.
class CORVANE_EXPORT KJSBrowserProcess
{
public:
    enum LaunchResult { LaunchFailed = -1, LaunchStarted = 0, LaunchRunning = 1 };

    // Waits until the process can be reached, 10 seconds at most.
    static LaunchResult launch(const QString& pipeName);
    // What the process keeps as long as it runs.
    static QString holdEventName(const QString& pipeName);
};

namespace corvane {

// With the pipe of this program's user and version.
CORVANE_EXPORT KJSBrowserProcess::LaunchResult launchBrowserProcess();

} // namespace corvane
