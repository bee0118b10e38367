#pragma once

#include "platform/Export.h"

#include <functional>

namespace corvane {

// The stages of a program's end. Functions in the background are awaited without a limit only before them.
enum class ProgramStage {
    Running,
    HasQuit, // the event loop has ended, but the program can run another one
    Ending,
    Exiting, // static objects are being destroyed, and perhaps objects that weren't deleted still exist
};

// Sets the stage. Called by the application object when it is created, quits and is deleted. After Exiting,
// does nothing.
void setProgramStage(ProgramStage stage);

// Waits for functions in the background. haveFinished waits for the given time and returns whether they have
// finished. If it takes longer than patience, in milliseconds, writes who to the log. From then on, runs the
// posted calls if this is the GUI thread, because the functions may wait for them.
//
// If the program is ending and the functions take longer than 30 s, returns false. Then they continue, and
// the process ends with main(), without waiting for them and without destroying static objects. The functions
// that are awaited next get only their patience. If patience is below 1, it is 1 s, and there is no limit.
CORVANE_EXPORT bool awaitThreads(const std::function<bool(int milliseconds)>& haveFinished, int patience,
                                 const char* who);

// Like awaitThreads(), when the application object is deleted or when the process exits without one. Waits
// only for patience, and runs posted calls from the beginning.
CORVANE_PART_EXPORT void awaitThreadsAtEnd(std::function<bool(int milliseconds)> haveFinished, int patience,
                                           const char* who);

// Has exit() end requests and wait for functions in the global pool and the background apartments. If this
// was called on the program's first thread, exit() does this before it destroys any static object.
void endThreadsAtExit();

// Returns whether awaitThreads() has left functions running.
CORVANE_TEST_EXPORT bool areThreadsLeft();

} // namespace corvane
