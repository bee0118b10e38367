#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"
#include "web/engine/host/IJSApiCefService.h"

namespace corvane {

// Has the engine make a browser, which arrives later at its client. The last two matter only for pages that
// get the JavaScript core's namespaces; everything but the client may be null, and the program's own handler
// stands in for a missing one. An error when there is no engine.
CORVANE_EXPORT HRESULT CreateWebBrowserWithJSApi(const JSApiWindowInfo& window, IJSApiCefClient* client,
                                                 const QString& url, const JSApiBrowserSettings& settings,
                                                 IJSApiCefRequestContext* context,
                                                 IJSApiCefMessageRouterBrowserSideHandler* queries,
                                                 KxWebViewCefJsApiFlag flag, IKJSLocalHandler* localHandler,
                                                 IJSApiBrowsersGroup* group);

} // namespace corvane
