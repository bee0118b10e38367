/*
 * Answers a page's query by looking up the view under the number of its browser and passing the
 * request to that view's JavaScript object.
 */
#include "PageQueries.h"

#include "WebView.h"

#include "web/bridge/dispatch/PageQuery.h"

PageQueries& PageQueries::instance()
{
    static const auto queries = kbase::create<PageQueries>();
    return *queries;
}

HRESULT PageQueries::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiCefMessageRouterBrowserSideHandler>(this, identifier, object);
}

bool PageQueries::OnQuery(IJSApiCefBrowser* browser, IJSApiCefFrame*, qint64, const QString& request, bool,
                          const Callback& callback)
{
    const WebView* const view = WebView::find(browser->GetIdentifier());
    // A browser without a registered view, for example after WebView::detach(), leaves the query
    // unhandled.
    return view && corvane::answerPageQuery(view->javaScriptObject(), request, callback);
}
