#include "web/engine/WebBrowserCreation.h"

#include "core/KCoreApplication.h"
#include "web/bridge/jscore/KCoreJsApiClient.h"
#include "web/engine/JSCoreHost.h"

namespace corvane {

// Returns the program's own handler, or null.
static IKJSLocalHandler* programsHandler()
{
    auto* const application = corvane::application();
    KCoreJsApiClient* const client = application ? application->GetComponentJsApiClient() : nullptr;
    return client ? client->GetLocalHandler() : nullptr;
}

HRESULT CreateWebBrowserWithJSApi(const JSApiWindowInfo& window, IJSApiCefClient* client, const QString& url,
                                  const JSApiBrowserSettings& settings, IJSApiCefRequestContext* context,
                                  IJSApiCefMessageRouterBrowserSideHandler* queries,
                                  KxWebViewCefJsApiFlag flag, IKJSLocalHandler* localHandler,
                                  IJSApiBrowsersGroup* group)
{
    IJSApiCefService* service = GetJSApiCefService();
    if (!service)
        return E_FAIL;
    JSApiBrowserSettings allSettings = settings;
    allSettings.isJsApiEnabled = flag != KxWebViewJsApi_None;
    if (!allSettings.isJsApiEnabled) {
        localHandler = nullptr;
        group = nullptr;
    } else if (!localHandler) {
        localHandler = programsHandler();
    }
    return service->CreateBrowser(window, client, url, allSettings, context, queries, localHandler, group);
}

} // namespace corvane
