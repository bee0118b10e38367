#pragma once

#include "web/engine/host/IJSApiCefClient.h"

class KxWebViewWidget;

namespace webengine {
class Page;
}

// Shows the page's context menu as the host has configured it. Its commands are those of
// QWebEnginePage::WebAction and those that the host adds.
void showContextMenu(KxWebViewWidget& view, webengine::Page& page, const IJSApiCefClient::MenuPlace& place);
