#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// A plain log of working together on documents, for support. It is on while a file "coop_web_divive.flag"
// with the JSON text {"write_log": true} stands beside the program or in the user's runtime folder when the
// program starts, and is written to "klog/coop" in the runtime folder, which whoever wants the log creates.

// The flag file's text; empty without one.
CORVANE_EXPORT QString coopGetDebugInfo();
CORVANE_EXPORT bool coopIsLogGlobalInfo();
// Appends a line, when the log is on.
CORVANE_EXPORT void coopLogGlobalInfo(const char* message);

} // namespace corvane
