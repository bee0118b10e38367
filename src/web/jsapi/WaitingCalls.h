#pragma once

class KxWebViewJSApiHandler;
class KxWebViewJSContext;

// Functions that store a page's call for a plug-in or app that isn't known yet, and repeat it when the lists
// of plug-ins and apps are complete.
namespace corvane {

// Stores the call until all plug-ins are known, and returns whether it is stored. If it isn't, the handler
// must return a result now: the plug-in doesn't exist, or the page is of another site and could make any
// number of large calls. Call before a result is written into `context`.
bool waitsForPlugins(const KxWebViewJSApiHandler& handler, const KxWebViewJSContext& context);
// Stores the call until all apps are known, like waitsForPlugins(), and returns whether it is stored. If the
// call starts an app, it replaces the page's earlier one for that app: impatient users click several times.
bool waitsForApps(const KxWebViewJSApiHandler& handler, const KxWebViewJSContext& context);

} // namespace corvane
