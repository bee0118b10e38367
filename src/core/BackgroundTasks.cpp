#include "core/BackgroundTasks.h"

#include "core/KCoreApplication.h"
#include "runtime/threads/KAsyncScheduler.h"
#include "runtime/threads/KAsyncTask.h"

namespace corvane {

bool runInBackground(KAsyncTask* task)
{
    auto* const application = corvane::application();
    if (application && application->asyncScheduler()->addTask(task))
        return true;
    delete task;
    return false;
}

} // namespace corvane
