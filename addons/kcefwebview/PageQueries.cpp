/*
 * Receives queries from pages through one shared object, and passes those of the form
 * jsAsynCall("...") to the WebView with the browser's identifier. Other queries, and calls that
 * the view refuses, return false without using the callback.
 */
#include "PageQueries.h"

#include "WebView.h"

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
    const QLatin1String begin("jsAsynCall(\"");
    const QLatin1String end("\")");
    WebView* view = WebView::find(browser->GetIdentifier());
    if (!view)
        return false;
    // For jsAsynCall("abc"), this is 17 - 12 - 2 = 3. It is -1 if the two parts share their
    // quotation mark, as in jsAsynCall("), which isn't a call.
    const int length = request.size() - begin.size() - end.size();
    const bool isCall = length >= 0 && request.startsWith(begin) && request.endsWith(end);
    if (!isCall || !view->callObject("jsAsynCall", request.mid(begin.size(), length)))
        return false;
    callback.success({});
    return true;
}
