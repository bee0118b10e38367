#pragma once

#include "platform/Export.h"

namespace corvane {

class KAsyncTask;

// Hands the task to the application's scheduler. False, and the task is deleted, when there is none that runs
// it.
CORVANE_EXPORT bool runInBackground(KAsyncTask* task);

} // namespace corvane
