#pragma once

#include "platform/Export.h"

class KThreadTiming;

namespace corvane {

// Returns the object that reports when the program has started, for tasks that can wait until then. Returns
// null if it has already started, or has no application object of the suite. Call on the application's
// thread.
CORVANE_PART_EXPORT KThreadTiming* comingStart();
// Returns whether the program has started, or false if it is unknown. Call on the application's thread.
CORVANE_PART_EXPORT bool hasProgramStarted();

} // namespace corvane
