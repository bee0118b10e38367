#include "PageQueries.h"

#include "WebView.h"

#include "web/engine/JavaScriptText.h"
#include "webengine/ResourceServer.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QUuid>

namespace {

// No page can know it.
const QString& readyRequest()
{
    static const QString request = "ready" + QUuid::createUuid().toString(QUuid::Id128);
    return request;
}

const QString& exceptionRequest()
{
    static const QString request = "exception" + QUuid::createUuid().toString(QUuid::Id128);
    return request;
}

// From the event loop, so that whoever hears it may delete the view.
void tellException(WebView* view, const QString& text)
{
    const QJsonArray error = QJsonDocument::fromJson(text.toUtf8()).array();
    const QUrl source = webengine::ResourceServer::instance().askedFor(QUrl(error[1].toString()));
    const KxWebViewJavaScriptException exception = {error[0].toString(), source.toString(), error[2].toInt(),
                                                    error[3].toInt()};
    QMetaObject::invokeMethod(
        view, [=] { Q_EMIT view->javascriptException(exception); }, Qt::QueuedConnection);
}

} // namespace

const QString& PageQueries::startScript()
{
    // The engine runs start scripts in any order: the one that gives pages cefQuery may come before or after.
    // Either way it is taken before the page can put another one in its place.
    static const QString script =
        QStringLiteral(R"js((() => {
        let ask = window.cefQuery;
        if (!ask)
            Object.defineProperty(window, 'cefQuery', {configurable: true, set(given) {
                ask = given;
                Object.defineProperty(window, 'cefQuery', {value: given, writable: true, enumerable: true});
            }});
        document.addEventListener('DOMContentLoaded', () => ask({request: %1}));
        const write = JSON.stringify;
        window.addEventListener('error', error => ask({
            request: %2 + write([error.message, error.filename, error.lineno, error.colno])}));
    })())js")
            .arg(corvane::javaScriptLiteral(readyRequest()), corvane::javaScriptLiteral(exceptionRequest()));
    return script;
}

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
    if (request == readyRequest()) {
        view->pageIsReady();
    } else if (request.startsWith(exceptionRequest())) {
        tellException(view, request.mid(exceptionRequest().size()));
    } else {
        const int length = request.size() - begin.size() - end.size();
        const bool isCall = length >= 0 && request.startsWith(begin) && request.endsWith(end);
        if (!isCall || !view->callObject("jsAsynCall", request.mid(begin.size(), length)))
            return false;
    }
    callback.success({});
    return true;
}
