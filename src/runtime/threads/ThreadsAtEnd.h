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

// The usual limit for awaitThreads(), in milliseconds. Enough for a function that saves a large file. A drive
// that doesn't respond keeps it for ever.
constexpr int LongestWait = 30000;

// Waits for functions in the background. haveFinished waits for the given time and returns whether they have
// finished. After 1 s, writes the name `who` to the log.
//
// On the GUI thread, a posted call runs immediately if another thread is blocked in it
// (Qt::BlockingQueuedConnection), with the other calls for the same receiver. All other posted calls run
// after 1 s, or after 0.1 s if the program is ending, because functions may wait for them in another way.
// Calls for an object that is deleting its children, or for one of the children, are dropped.
//
// If the program is ending and the functions take longer than `limit`, in milliseconds, returns false. Then
// they continue, and the process ends with main(), without waiting for them and without destroying static
// objects. The functions that are awaited next get 1 s at most. If `limit` is 0, there is none.
CORVANE_EXPORT bool awaitThreads(const std::function<bool(int milliseconds)>& haveFinished, const char* who,
                                 int limit = LongestWait);

// Calls awaitThreads() when the application object is deleted, or when the process exits without one.
CORVANE_PART_EXPORT void awaitThreadsAtEnd(std::function<bool(int milliseconds)> haveFinished,
                                           const char* who, int limit);

// Makes exit() end requests and wait for functions in the global pool and the background apartments. If this
// function is called on the program's first thread, exit() does so before it destroys any static object.
void endThreadsAtExit();

// Ends requests and waits for functions in the global pool, the calling thread's own pool and the background
// apartments. Called by exit().
void endThreads();

// Notes that this process has threads of its own. Otherwise, a forked child waits for none when it exits.
void noteOwnThreads();

// Returns whether awaitThreads() has left functions running.
CORVANE_TEST_EXPORT bool areThreadsLeft();

} // namespace corvane
