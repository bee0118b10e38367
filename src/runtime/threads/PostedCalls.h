#pragma once

class QObject;

namespace corvane {

// Runs the calls that are posted to the receiver, or to the whole GUI thread if it is null, while a
// destructor may be waiting for another thread. Drops calls for objects that are deleting their children, and
// for their children. QPointers to such widgets become null. GUI thread only.
void runPostedCalls(QObject* receiver);

// Returns the receiver of the first posted call for which another thread is blocked, or null if there is
// none. GUI thread only.
QObject* receiverOfBlockingCall();

} // namespace corvane
