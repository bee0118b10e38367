#pragma once

namespace corvane {

// Runs the calls that are posted to the GUI thread, while a destructor may be waiting for another thread.
// Drops calls for objects that are deleting their children, and for their children. QPointers to such widgets
// become null. GUI thread only.
void runPostedCalls();

} // namespace corvane
