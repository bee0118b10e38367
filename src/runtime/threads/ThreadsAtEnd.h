#pragma once

#include "platform/Export.h"

#include <functional>

namespace corvane {

// Sets whether the program is ending. Called by the application object when it is created, quits and is
// deleted.
void setProgramEnding(bool isEnding);

// Waits for functions in the background. haveFinished waits for the given time and returns whether they have
// finished. On the GUI thread, runs the thread's posted calls meanwhile, because the functions may wait for
// them. If it takes longer than patience, in milliseconds, writes who to the log.
//
// If the program is ending and the functions take longer than patience, returns false. Then they continue,
// and the process ends with main(), without waiting for them and without destroying static objects. If
// patience is below 1, there is no limit.
CORVANE_EXPORT bool awaitThreads(const std::function<bool(int milliseconds)>& haveFinished, int patience,
                                 const char* who);

// Calls awaitThreads() when the application object is deleted, or when the process exits without one.
CORVANE_PART_EXPORT void awaitThreadsAtEnd(std::function<bool(int milliseconds)> haveFinished, int patience,
                                           const char* who);

// Returns whether awaitThreads() has left functions running.
CORVANE_TEST_EXPORT bool areThreadsLeft();

} // namespace corvane
