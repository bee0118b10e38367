#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

class IKxWebView;
class KxCefWebViewContainer;
class QWidget;

// The web-view library, an add-on that is loaded when it is first needed and then stays. GUI thread.
namespace kcef {

// What web views need, each a library in an add-on.
enum CefPluginType { CefPluginLibCef = 1, CefPluginWebView = 2, CefPluginJsService = 8 };
// Those that have to be there before a page is shown.
CORVANE_EXPORT const QList<int>& cefPluginTypes();
QString addOnOf(int kind);
// Where it lies, whether it is there or not. Any other kind means the add-on's folder.
CORVANE_EXPORT QString getCefRuntimeFilePath(int kind);

// Whether the installation has it.
CORVANE_EXPORT bool isSetupFileExists(int kind);

// Nothing happens without the library.
CORVANE_EXPORT void InitProcess(int kind);
// Null without the library; else the caller owns the view and releases it.
CORVANE_EXPORT IKxWebView* CreateWebView(QWidget* parent, KxCefWebViewContainer* container,
                                         Qt::WindowFlags flags, KxWebViewCefJsApiFlag jsApi);

} // namespace kcef

// Loads the library ahead of the first web view. Never null, and the same each time.
extern "C" CORVANE_EXPORT void* InitCefDllInstance();
