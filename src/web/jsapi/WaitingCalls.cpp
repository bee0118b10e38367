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
    return page && apps && apps->waitForApps(page, [page, call = context] { page->repeatCall(call); });
}

} // namespace corvane
