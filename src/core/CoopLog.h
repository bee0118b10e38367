#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Returns the content of the file "coop_web_divive.flag", or an empty string. The file turns on a log about
// documents that several users edit together: it must contain {"write_log": true} and be next to the program
// or in the user's runtime folder when the program starts. The log is written to "klog/coop" in the runtime
// folder, which must already exist.
CORVANE_EXPORT QString coopGetDebugInfo();
// Returns whether the log is on.
CORVANE_EXPORT bool coopIsLogGlobalInfo();
// Appends a line if the log is on.
CORVANE_EXPORT void coopLogGlobalInfo(const char* message);

} // namespace corvane
