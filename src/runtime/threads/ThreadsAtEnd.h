#pragma once

#include "platform/Export.h"

#include <functional>

namespace corvane {

// The stages of a program's end. Until the end begins, there is no time limit for waiting for background
// functions.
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
// finished. After patience, in milliseconds, writes the name who to the log and continues waiting. On the GUI
// thread, then also runs the thread's posted calls, because the functions may wait for them.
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

// Makes exit() end requests and wait for functions in the global pool and the background apartments. If this
// function is called on the program's first thread, exit() does so before it destroys any static object.
void endThreadsAtExit();

// Returns whether awaitThreads() has left functions running.
CORVANE_TEST_EXPORT bool areThreadsLeft();

} // namespace corvane
