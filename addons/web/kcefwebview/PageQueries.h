#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiCefClient.h"

// What pages ask with window.cefQuery, for all web views: each request goes to the view that shows the page.
class PageQueries : public IJSApiCefMessageRouterBrowserSideHandler
{
public:
    static PageQueries& instance();

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    bool OnQuery(IJSApiCefBrowser* browser, IJSApiCefFrame*, qint64, const QString& request, bool,
                 const Callback& callback) override;
};
