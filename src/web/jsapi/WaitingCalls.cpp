#include "web/jsapi/WaitingCalls.h"

#include "core/PluginFinder.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/manager/KPluginManager.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"

namespace corvane {

namespace {

// Returns the object that repeats the calls of one of the suite's own pages, or null for other pages.
KxWebViewAsynJSObject* ownPage(const KxWebViewJSApiHandler& handler)
{
    KxWebViewAsynJSObject* const page = handler.jsObject();
    return page && page->callingStranger().isEmpty() ? page : nullptr;
}

// Returns a name for the call if it starts an app, the same for each call that starts that app. Otherwise
// returns an empty string.
QString startedApp(const KxWebViewJSContext& context)
{
    static const QStringList starts = {"common.util.runApp", "common.plugin.run", "common.plugin.runApp"};
    const QString method = context.getValue("method", QString()).toString();
    const QVariantMap parameters = context.getMap("params");
    return starts.contains(method)
               ? method + ' ' + parameters["appId"].toString() + parameters["pluginName"].toString()
               : QString();
}

} // namespace

bool waitsForPlugins(const KxWebViewJSApiHandler& handler, const KxWebViewJSContext& context)
{
    const KPluginManager* const plugins = KPluginManager::getInstance();
    KxWebViewAsynJSObject* const page = ownPage(handler);
    return page && plugins && !plugins->isForbidden() && !plugins->isLoadFinished() &&
           pluginFinder().whenListed(page, [page, call = context] { page->repeatCall(call); });
}

bool waitsForApps(const KxWebViewJSApiHandler& handler, const KxWebViewJSContext& context)
{
    KAppMgr* const apps = KAppMgr::getInstance();
    KxWebViewAsynJSObject* const page = ownPage(handler);
    auto waiting = std::make_unique<QObject>(page);
    const auto repeat = [page, waiting = waiting.get(), call = context] {
        waiting->deleteLater();
        page->repeatCall(call);
    };
    if (!page || !apps || !apps->waitForApps(waiting.get(), repeat))
        return false;
    const QString app = startedApp(context);
    if (!app.isEmpty()) {
        delete page->findChild<QObject*>(app, Qt::FindDirectChildrenOnly);
        waiting->setObjectName(app);
    }
    waiting.release(); // owned by the page
    return true;
}

} // namespace corvane
