#include "WebView.h"

#include "web/containers/WebViewLibrary.h"
#include "web/engine/JSCoreHost.h"

class KxCefWebViewContainer;

// Starts the engine. All programs have the same engine, so the number is ignored.
extern "C" Q_DECL_EXPORT void InitCEFProcess(int)
{
    GetJSApiCefService();
}

extern "C" Q_DECL_EXPORT IKxWebView* CreateCEFWebView(QWidget* parent, KxCefWebViewContainer*,
                                                      Qt::WindowFlags flags, KxWebViewCefJsApiFlag jsApi)
{
    return new WebView(parent, flags, jsApi);
}
