#pragma once

class KThreadTiming;

namespace corvane {

// Tells when the program has started, for what can wait until then. Null once it has, and in programs without
// the suite's application object.
KThreadTiming* comingStart();
// False also where nobody knows. Both are for the application's own thread.
bool hasProgramStarted();

} // namespace corvane
