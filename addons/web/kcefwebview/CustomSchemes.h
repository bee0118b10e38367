#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/WebViewTypes.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QHash>

// The schemes that a view's host answers for its pages; other views' pages don't reach them.
class CustomSchemes
{
public:
    // From the next page on. Schemes of the engine and of the suite's links stay as they are.
    void add(const KxWebViewScheme& scheme);
    // Null when there is nothing under the address.
    kbase::xo_comptr<IJSApiResourceHandler> find(IJSApiCefRequest& request) const;

private:
    QHash<QString, std::shared_ptr<KxWebViewSchemeHandler>> m_handlers;
};
