#include "web/bridge/jscore/ApplicationRights.h"

#include "web/bridge/dispatch/PageConditions.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"

bool corvane::mayUseApplication(const char* function, const JSContextEnv& caller)
{
    // Only the program itself calls without a browser.
    if (caller.browserId == JSContextEnv().browserId)
        return true;
    IJSBrowserInfo* const browser = browserInfo(caller.browserId);
    if (!browser)
        return false;
    const QUrl page = pageOf(browser);
    return isTrustedPage(page) ||
           mayStrangerCall(
               {QString("Application.") + function, {}, page, GetBrowserHandle(browser->GetBrowser())});
}
