#pragma once

class KxWebViewJSApiHandler;
class KxWebViewJSContext;

// Functions that keep a page's call for a plug-in or app that isn't known yet, and repeat it when all are known.
namespace corvane {

// Returns whether the call is kept. If not, the plug-in doesn't exist, or the page is of another site: such
// pages must get their result now, because they could make any number of large calls. Call before a result is
// written into context.
bool waitsForPlugins(const KxWebViewJSApiHandler& handler, const KxWebViewJSContext& context);
// Returns whether the call is kept, like waitsForPlugins(), for an app.
bool waitsForApps(const KxWebViewJSApiHandler& handler, const KxWebViewJSContext& context);

} // namespace corvane
