#pragma once

class QObject;

namespace corvane {

// Runs the calls that are posted to the GUI thread, while a destructor may be waiting for another thread.
// Drops calls for objects that are deleting their children, and for their children. QPointers to such widgets
// become null. GUI thread only.
void runPostedCalls();

// Returns whether the object or one of its ancestors is deleting its children. GUI thread only.
bool isBeingDeleted(const QObject* object);

} // namespace corvane
