#pragma once

#include "platform/Export.h"

#include <QString>

// Starts the process that the suite's programs share for their browsers. There is one for each pipe, even if
// several programs start it at the same time.
class CORVANE_EXPORT KJSBrowserProcess
{
public:
    enum LaunchResult { LaunchFailed = -1, LaunchStarted = 0, LaunchRunning = 1 };

    // Starts the process if it isn't running, and waits up to 10 seconds until it can be reached.
    static LaunchResult launch(const QString& pipeName);
    // Returns the name of the event that exists while the process runs.
    static QString holdEventName(const QString& pipeName);
};

namespace corvane {

// Starts the process for this program's user and version.
CORVANE_EXPORT KJSBrowserProcess::LaunchResult launchBrowserProcess();

} // namespace corvane
