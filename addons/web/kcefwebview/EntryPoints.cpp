#include "WebView.h"

#include "web/engine/JSCoreHost.h"

class KxCefWebViewContainer;

// The engine is one for the whole program, whatever the number says.
extern "C" Q_DECL_EXPORT void InitCEFProcess(int)
{
    GetJSApiCefService();
}

extern "C" Q_DECL_EXPORT IKxWebView* CreateCEFWebView(QWidget* parent, KxCefWebViewContainer*,
                                                      Qt::WindowFlags flags, KxWebViewCefJsApiFlag jsApi)
{
    return new WebView(parent, flags, jsApi);
}
