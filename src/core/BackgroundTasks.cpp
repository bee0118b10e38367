#include "core/BackgroundTasks.h"

#include "core/KCoreApplication.h"
#include "runtime/KAsyncScheduler.h"
#include "runtime/KAsyncTask.h"

namespace corvane {

bool runInBackground(KAsyncTask* task)
{
    auto* const application = qobject_cast<KCoreApplication*>(QCoreApplication::instance());
    if (application && application->asyncScheduler()->addTask(task))
        return true;
    delete task;
    return false;
}

} // namespace corvane
