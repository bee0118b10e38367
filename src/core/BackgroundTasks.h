#pragma once

#include "platform/Export.h"

namespace corvane {

class KAsyncTask;

// Passes the task to the application's scheduler, which takes ownership. If there is no scheduler, deletes
// the task and returns false.
CORVANE_EXPORT bool runInBackground(KAsyncTask* task);

} // namespace corvane
