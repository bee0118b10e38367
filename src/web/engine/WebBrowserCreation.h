#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"
#include "web/engine/host/IJSApiCefService.h"

namespace corvane {

// Requests a browser, which arrives later with client->OnAfterCreated(). Returns an error if there is no
// engine. localHandler and `group` are only used if `flag` gives pages the JavaScript core's namespaces.
// Everything but `client` can be null; if localHandler is null, the program's own handler is used.
CORVANE_EXPORT HRESULT CreateWebBrowserWithJSApi(const JSApiWindowInfo& window, IJSApiCefClient* client,
                                                 const QString& url, const JSApiBrowserSettings& settings,
                                                 IJSApiCefRequestContext* context,
                                                 IJSApiCefMessageRouterBrowserSideHandler* queries,
                                                 KxWebViewCefJsApiFlag flag, IKJSLocalHandler* localHandler,
                                                 IJSApiBrowsersGroup* group);

} // namespace corvane
