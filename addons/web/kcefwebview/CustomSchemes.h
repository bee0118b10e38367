#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/WebViewTypes.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QHash>

// The URL schemes that a view's host handles for the view's pages. Pages of other views can't use them.
class CustomSchemes
{
public:
    // Adds a scheme for pages that are loaded from now on. Ignores the schemes of the engine and of the
    // suite's links.
    void add(const KxWebViewScheme& scheme);
    // Returns the handler for the request, or null if there is nothing at its address.
    kbase::xo_comptr<IJSApiResourceHandler> find(IJSApiCefRequest& request) const;

private:
    QHash<QString, std::shared_ptr<KxWebViewSchemeHandler>> m_handlers;
};
