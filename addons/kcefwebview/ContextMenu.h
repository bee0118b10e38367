#pragma once

#include "web/engine/host/IJSApiCefClient.h"

class KxWebViewWidget;
class QWebEnginePage;

// Shows a page's menu as its host wants it. Commands are the engine's own, QWebEnginePage::WebAction, and
// whatever the host adds.
void showContextMenu(KxWebViewWidget& view, QWebEnginePage& page, const IJSApiCefClient::MenuPlace& place);
