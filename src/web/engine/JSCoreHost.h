#pragma once

#include "platform/Export.h"

class IJSApiCefBrowser;
class IJSApiCefService;
class IJSBrowserInfo;
class IKJSVekAppService;
class IMAVJSCore;
class QObject;
class QWidget;

// Access to the JavaScript core and its browser engine. Callers don't release the pointers that they get. GUI
// thread only.
namespace corvane {

// Returns the JavaScript core, which is loaded by the first call and stays loaded until the process ends. If
// it isn't installed or can't be loaded, returns null, and the next call tries again.
CORVANE_EXPORT IMAVJSCore* GetMAVJSCore();
// Closes all browsers and releases everything that the core has got from this program. Called automatically
// when the application quits.
CORVANE_EXPORT void DestroyMAVJSCore();
CORVANE_EXPORT bool IsMAVJSCoreDestroyed();
// Ends the browser engine if it was started. Programs must call it before they delete the application object.
CORVANE_EXPORT void ShutdownCef();

// Returns the service through which the core uses this program.
CORVANE_EXPORT IKJSVekAppService* GetJSVekAppService();
// Returns the object that receives the core's events from other processes, for event filters. Returns null
// until the service has been created.
QObject* jsIpcEventHub();

// Returns the core's record of the browser, or null if there is no such browser.
IJSBrowserInfo* browserInfo(int browserId);
// Returns the widget that shows the browser's page, or null if `browser` is null.
CORVANE_EXPORT QWidget* GetBrowserHandle(IJSApiCefBrowser* browser);
// Sets `host` to the widget that shows the browser's page, or to null. Sets `drawing` to the child widget
// that the page is drawn in; if there is none, `drawing` is left unchanged.
CORVANE_EXPORT void getBrowserWindows(IJSApiCefBrowser* browser, QWidget** drawing, QWidget** host);

} // namespace corvane

// Returns the browser engine, or null if the core isn't available.
CORVANE_EXPORT IJSApiCefService* GetJSApiCefService();
CORVANE_EXPORT IKJSVekAppService* GetJSVekAppService();
