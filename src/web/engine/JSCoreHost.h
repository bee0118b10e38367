#pragma once

#include "platform/Export.h"

class IJSApiCefBrowser;
class IJSApiCefService;
class IKJSVekAppService;
class IMAVJSCore;
class QObject;
class QWidget;

// The library's side of the JavaScript core: whoever shows pages reaches the core and its browser engine
// here. Pointers stay the core's and are never released by callers. All of it on the GUI thread.
namespace corvane {

// Loads the core when it is first asked for. Null when it isn't installed or can't be loaded; the next call
// tries again. Once loaded it stays for the life of the process, also when it is torn down.
CORVANE_EXPORT IMAVJSCore* GetMAVJSCore();
// Closes all browsers and lets go of everything; happens by itself when the application quits.
CORVANE_EXPORT void DestroyMAVJSCore();
CORVANE_EXPORT bool IsMAVJSCoreDestroyed();
// Ends the browser engine, if there ever was one. For programs, before they destroy the application object.
CORVANE_EXPORT void ShutdownCef();

// What the core knows of this program.
CORVANE_EXPORT IKJSVekAppService* GetJSVekAppService();
// Where the core's events from other processes arrive, for event filters; null as long as nobody needed the
// service.
QObject* jsIpcEventHub();

// The widget that a browser's page is shown in; null without one.
CORVANE_EXPORT QWidget* GetBrowserHandle(IJSApiCefBrowser* browser);
// Also the one inside it that the page is drawn in. It stays as it was while there is none.
CORVANE_EXPORT void getBrowserWindows(IJSApiCefBrowser* browser, QWidget** drawing, QWidget** host);

} // namespace corvane

// The browser engine; null when there is no core.
CORVANE_EXPORT IJSApiCefService* GetJSApiCefService();
CORVANE_EXPORT IKJSVekAppService* GetJSVekAppService();
