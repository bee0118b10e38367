#pragma once

#include "platform/Export.h"

#include <functional>

namespace corvane {

// Sets whether the program ends. Called by the application object, when it is made, quits and is deleted.
void setProgramEnding(bool isEnding);

// Waits for background functions. haveFinished gets a number of milliseconds, waits no longer and returns
// whether they have finished. Runs the GUI thread's posted calls meanwhile if called there, since the
// functions may wait for them. Writes who to the log after the patience, in milliseconds.
//
// Returns false if the program ends and the patience is over. The functions then go on, and the process ends
// with main(), without waiting for them and without destroying static objects. A patience below 1 is without
// limit.
CORVANE_EXPORT bool awaitThreads(const std::function<bool(int milliseconds)>& haveFinished, int patience,
                                 const char* who);

// Calls awaitThreads() when the application object is deleted, or the process exits without one.
void awaitThreadsAtEnd(std::function<bool(int milliseconds)> haveFinished, int patience, const char* who);

// Returns whether awaitThreads() has left functions running.
CORVANE_TEST_EXPORT bool areThreadsLeft();

} // namespace corvane
