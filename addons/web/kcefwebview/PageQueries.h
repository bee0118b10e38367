#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiCefClient.h"

// Passes each request that a page sends with window.cefQuery to the web view that shows the page. Shared by
// all web views.
class PageQueries : public IJSApiCefMessageRouterBrowserSideHandler
{
public:
    static PageQueries& instance();

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    bool OnQuery(IJSApiCefBrowser* browser, IJSApiCefFrame*, qint64, const QString& request, bool,
                 const Callback& callback) override;
};
