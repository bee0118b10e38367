/*
 * Starts an app that the look-up function finds by its ID, and reports the result twice: to the
 * optional callback, then as the return value. The callback runs before runApp() returns.
 */
#include "AppRunner.h"

#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppObj.h"

AppRunner::AppRunner(std::function<KAppObj*(const QString&)> findApp, QObject* parent)
    : KAppRunner(parent)
    , m_findApp(std::move(findApp))
{}

bool AppRunner::runApp(const QString& appId, const std::shared_ptr<KAppContext>& context,
                       const std::shared_ptr<AppMgr::RunFinished>& finished, int mode)
{
    // Only mode 0 starts anything. Another mode counts as a failed start, as an unknown app does,
    // and the callback still gets false.
    KAppObj* const app = mode == 0 ? m_findApp(appId) : nullptr;
    const bool hasStarted = app && app->run(context ? *context : KAppContext());
    if (finished && *finished)
        (*finished)(hasStarted);
    return hasStarted;
}

#include "moc_AppRunner.cpp"
