#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

class IKxWebView;
class KxCefWebViewContainer;
class QWidget;

// The web-view library, an add-on that is loaded when it is first needed and stays loaded. GUI thread only.
namespace kcef {

// The libraries that web views need, each in an add-on.
enum CefPluginType { CefPluginLibCef = 1, CefPluginWebView = 2, CefPluginJsService = 8 };
// Returns the libraries that must be available before a page can be shown.
CORVANE_EXPORT const QList<int>& cefPluginTypes();
QString addOnOf(int kind);
// Returns the path of the library, even if the file doesn't exist. If `kind` is unknown, returns the add-on's
// folder.
CORVANE_EXPORT QString getCefRuntimeFilePath(int kind);

// Returns whether the library is installed with the suite.
CORVANE_EXPORT bool isSetupFileExists(int kind);

// Initialises the library. Does nothing if it isn't available.
CORVANE_EXPORT void InitProcess(int kind);
// Creates a web view, or returns null if the library isn't available. The caller must call release() on it.
CORVANE_EXPORT IKxWebView* CreateWebView(QWidget* parent, KxCefWebViewContainer* container,
                                         Qt::WindowFlags flags, KxWebViewCefJsApiFlag jsApi);

} // namespace kcef

// Loads the library before the first web view needs it. Always returns the same pointer, which is never null.
extern "C" CORVANE_EXPORT void* InitCefDllInstance();

// The functions of the add-on "kcefwebview".
extern "C" {
Q_DECL_EXPORT void InitCEFProcess(int kind);
Q_DECL_EXPORT IKxWebView* CreateCEFWebView(QWidget* parent, KxCefWebViewContainer* container,
                                           Qt::WindowFlags flags, KxWebViewCefJsApiFlag jsApi);
}
