#include "web/engine/WebBrowserCreation.h"

#include "web/engine/JSCoreHost.h"

namespace corvane {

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
    }
    return service->CreateBrowser(window, client, url, allSettings, context, queries, localHandler, group);
}

} // namespace corvane
