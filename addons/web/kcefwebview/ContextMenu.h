#pragma once

#include "web/engine/host/IJSApiCefClient.h"

class KxWebViewWidget;

namespace webengine {
class Page;
}

// Shows a page's menu as its host wants it. Commands are the engine's own, QWebEnginePage::WebAction, and
// whatever the host adds.
void showContextMenu(KxWebViewWidget& view, webengine::Page& page, const IJSApiCefClient::MenuPlace& place);
