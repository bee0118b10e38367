/*
 * Implements the web view as a widget around a browser client, with downloads, dragging and a page
 * for failures. createBrowser() prepares the request context and asks the client for a browser.
 * attach() then registers the view under the browser's number and applies what was set earlier,
 * such as scripts, background and zoom. closeBrowser() ends this and serves both release() and the
 * destructor. Along the way, times and flags collect in m_trace for getBrowserTraceInfo().
 */
#include "WebView.h"

#include "PageQueries.h"

#include "services/account/AccountClient.h"
#include "services/account/IAuthProvider.h"
#include "services/account/KAccountSdkProxy.h"
#include "web/bridge/dispatch/PageQuery.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/KWebViewDebugFlag.h"
#include "web/engine/KxWebPluginReqContextMgr.h"
#include "web/engine/SignalConnections.h"
#include "web/engine/standins/KCefBrowserExceptionView.h"
#include "webengine/Page.h"
#include "webengine/View.h"

#include <QDateTime>
#include <QResizeEvent>
#include <QWebEngineHistory>
#include <QWebEngineScriptCollection>

namespace {

// Doesn't own the views. attach() adds an entry and detach() removes it, so that find() doesn't
// return a deleted view.
QHash<int, WebView*>& viewsByBrowser()
{
    static QHash<int, WebView*> views;
    return views;
}

} // namespace

WebView::WebView(QWidget* parent, Qt::WindowFlags flags, KxWebViewCefJsApiFlag jsApi)
    : KxWebViewWidget(parent)
    , m_jsApi(jsApi)
    , m_events(kbase::create<BrowserEvents>())
    , m_downloads(*this)
    , m_dragging(this)
{
    // The engine's library is loaded for its first view.
    static bool isLoadedBefore = false;
    // std::exchange returns the old value, so this is true for the first view of the process and
    // false for later ones.
    m_trace["loadcefdll"] = !std::exchange(isLoadedBefore, true);
    if (flags)
        setWindowFlags(flags);
    if (parent)
        resize(parent->size());
    m_events->setView(this);
}

WebView::~WebView()
{
    closeBrowser();
}

void WebView::closeBrowser()
{
    // The order matters: detach() needs the browser's number and so must come before the browser
    // is closed, and the view is taken from the client before closing can notify it. After
    // release() this runs a second time from the destructor, so each step must bear repetition.
    m_object = nullptr;
    detach();
    m_events->setView(nullptr);
    m_events->closeBrowser();
}

WebView* WebView::find(int browserId)
{
    return viewsByBrowser().value(browserId);
}

void WebView::release()
{
    // Deletion waits for the event loop, since the caller may be inside one of the view's own
    // signals. Until then the view is hidden, disconnected and without a browser.
    hide();
    // After this, neither the owner nor the page can call the view.
    corvane::disconnectSignals(this);
    closeBrowser();
    deleteLater();
}

void WebView::createBrowser(const QString& url, const QString& cachePath)
{
    // A view has one browser, so a further call only loads the address; its cache path is ignored.
    if (m_events->isCreationStarted()) {
        loadUrl(url);
        return;
    }
    static bool isEngineWarm = false;
    m_trace["coldboot"] = !std::exchange(isEngineWarm, true);
    stamp("c_cb_ts");
    hideException();
    m_cachePath = cachePath;
    if (!url.isEmpty())
        loadUrl(url);
    makeContext(cachePath);
    m_events->setPlugin(m_browserGroupName);
    JSApiBrowserSettings settings;
    settings.allowsAllOrigins = m_allowsAllOrigins;
    settings.notifiesPopup = true;
    const HRESULT result =
        m_events->createBrowser({this, rect(), "KxCefWebView"}, settings, &PageQueries::instance(), m_jsApi,
                                corvane::getDefaultBrowsersGroup(m_browserGroupName));
    if (result == S_OK)
        return;
    // Reports the failure from the event loop, so that createBrowser() has returned before a
    // receiver reacts, for example by deleting the view. With the view as context, the call is
    // dropped if the view is gone by then.
    QMetaObject::invokeMethod(
        this,
        [=] {
            showException(engineFailure());
            Q_EMIT browserException(result);
        },
        Qt::QueuedConnection);
}

void WebView::showException(PageFailure failure)
{
    if (!m_exception) {
        m_exception = new KCefBrowserExceptionView(this);
        m_exception->showCloseButton(m_hasExceptionClose);
        connect(m_exception, &KCefBrowserExceptionView::reload, this, &WebView::loadAgain);
        connect(m_exception, &KCefBrowserExceptionView::closePage, this, &WebView::closeExceptionWebPage);
    }
    m_exception->setFailure(failure);
    m_exception->setGeometry(rect());
    m_exception->raise();
    m_exception->show();
}

void WebView::hideException()
{
    if (m_exception)
        m_exception->hide();
}

void WebView::showExceptionClose(bool show)
{
    // Kept for showException(), which creates the exception view only at the first failure.
    m_hasExceptionClose = show;
    if (m_exception)
        m_exception->showCloseButton(show);
}

void WebView::loadAgain()
{
    hideException();
    // Without a browser, the whole creation is repeated with the same cache path. With a browser
    // but an empty history no page has been reached, so there is nothing to reload and the
    // requested address is loaded instead.
    if (!browser())
        createBrowser({}, m_cachePath); // the address is still to be loaded
    else if (page()->history()->count() == 0)
        loadUrl(m_navigateUrl);
    else if (m_isFormOfPage)
        loadUrl(getMainFrameLoadedUrl().toString(QUrl::FullyEncoded)); // the engine would send the form again
    else
        reload(false);
}

// The new container is deleted with this view unless a receiver of the signal takes ownership.
IJSApiCefClient* WebView::makeWindow()
{
    auto* container = new KxWebViewContainer(this, KxWebView_Cef, {}, m_jsApi, {});
    auto* window = static_cast<WebView*>(container->getWebInterface());
    // The browser of this window comes from the page that opens it, so the view waits for it and
    // doesn't call createBrowser(). The container is announced only when that browser exists,
    // because the signal carries its number.
    window->awaitBrowser();
    connect(window, &WebView::browserCreated, this, [=] {
        // Later browsers of the container are handled by its new owner.
        disconnect(window, &WebView::browserCreated, this, nullptr);
        Q_EMIT newBrowserWindowCreated(window->browser()->GetIdentifier(), container);
    });
    return &window->events();
}

void WebView::makeContext(const QString& cachePath)
{
    IJSApiCefService* service = GetJSApiCefService();
    // A context that is already set is kept, so a repeated createBrowser() doesn't replace it.
    if (m_events->context() || !service)
        return;
    JSApiRequestContextSettings settings;
    // An empty cache path stands for a context that stores nothing on disk.
    settings.cachePath = m_keepsNothing ? QString() : cachePath;
    settings.ignoresCertificateErrors = m_ignoresCertificateErrors || KWebViewDebugFlag::IsIgnoreSSLError();
    kbase::xo_comptr<IJSApiCefRequestContext> context;
    service->CreateRequestContext(settings, context.receive());
    KxWebPluginReqContextMgr::getInstance()->RegisterContextScheme(context.get());
    m_events->setContext(context.get());
}

void WebView::attach(IJSApiCefBrowser* browser)
{
    // Registered before the signals below, so that their receivers can already find the view by
    // its browser's number.
    viewsByBrowser()[browser->GetIdentifier()] = this;
    stamp("c_cbf_ts");
    connect(page(), &QWebEnginePage::iconChanged, this, [this](const QIcon& icon) {
        m_favicon = icon;
        Q_EMIT faviconChange({icon});
    });
    m_downloads.follow(*page());
    for (const QWebEngineScript& script : std::as_const(m_injectedScripts))
        page()->scripts().insert(script);
    // Zero means that no background was set, and the browser keeps its own.
    if (m_background)
        browser->GetHost()->SetBackgroundColor(m_background);
    if (!qFuzzyIsNull(m_zoomLevel))
        setZoomLevel(float(m_zoomLevel));
    if (m_watchesResources)
        watchResources();
    attachAccountCookies();
    // Cookies that hosts set now are sent with the first request.
    const QPointer<WebView> self = this;
    Q_EMIT sigBrowserCreated(browser->GetIdentifier());
    if (self)
        Q_EMIT browserCreated();
}

void WebView::detach()
{
    // The number is the key of the entry, so this has to run while the browser still exists.
    if (browser())
        viewsByBrowser().remove(browser()->GetIdentifier());
    m_favicon = {};
}

webengine::Page* WebView::page() const
{
    // Null without a browser or if its widget isn't a webengine::View. Callers other than those
    // that run with a browser must check this.
    const auto view = qobject_cast<webengine::View*>(corvane::GetBrowserHandle(browser()));
    return view ? view->page() : nullptr;
}

void WebView::initializeObject()
{
    corvane::callPageObject(m_object, "cefInitialize", getMainFrameLoadedUrl().toString());
}

void WebView::setJavaScriptObject(QObject* object)
{
    m_object = object;
    // If the page is already there, the object is initialized now, as the page's own notification
    // has passed.
    if (m_events->hasPage())
        initializeObject();
}

void WebView::setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished)
{
    m_events->setCookie(url, cookie, std::move(finished));
}

void WebView::deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished)
{
    m_events->deleteCookie(url, name, std::move(finished));
}

void WebView::retrieveCookie(const QString& url, std::function<void(const QList<QNetworkCookie>&)> finished)
{
    m_events->withCookies([=](IJSApiCefCookieManager& cookies) {
        // If the visit can't start, the cookie manager won't call `finished`, so the caller gets
        // an empty list here instead of waiting.
        if (finished && !cookies.VisitUrlCookies(url, finished))
            finished({});
    });
}

void WebView::clearCookie()
{
    m_events->withCookies([](IJSApiCefCookieManager& cookies) { cookies.DeleteCookies({}, {}, {}); });
}

void WebView::setAutoAttachAuthCookies(bool on)
{
    m_hasAccountCookies = on;
    if (browser())
        attachAccountCookies();
}

// Connects the view to the account's cookies. The callbacks stay connected until the view is deleted, even if
// it no longer uses the cookies.
void WebView::attachAccountCookies()
{
    if (!m_hasAccountCookies)
        return;
    kacctoutsdk::KAccountSdkProxy* account = corvane::accountSdk();
    kacctoutsdk::IAuthProvider* provider = account ? account->getAuthProvider() : nullptr;
    if (!provider)
        return;
    provider->attachBrowserCookies(
        this,
        [this](const QString& url, const QNetworkCookie& cookie) {
            // The account may still call this after the option has been turned off, so it is
            // tested each time. Deletions below are passed on regardless.
            if (m_hasAccountCookies)
                setCookie(url, cookie, {});
        },
        [this](const QString& url, const QString& name) { deleteCookie(url, name, {}); },
        [this](const QString& script) { executeJavaScript(script); });
}

void WebView::takeMouse(const PageMouse::Event& event)
{
    m_dragging.take(event);
    Q_EMIT chromeWidgetWinMessage(0, event.message, event.wParam(), event.lParam());
}

void WebView::stamp(const char* key)
{
    m_trace[key] = QDateTime::currentMSecsSinceEpoch();
}

QVariantMap WebView::getBrowserTraceInfo()
{
    QVariantMap trace = m_trace;
    const auto addTime = [&](const char* key, const char* from, const char* to) {
        // With a begin of 1000 and an end of 1250 the result is 250. If the begin is absent the
        // result is 0, and if the end is absent or older than the begin, the negative difference
        // is raised to 0.
        const qint64 begin = m_trace[from].toLongLong();
        trace[key] = begin ? qMax(qint64(0), m_trace[to].toLongLong() - begin) : 0;
    };
    addTime("c_cb", "c_cb_ts", "c_cbf_ts");
    addTime("c_l_rd", "c_l_ts", "c_l_rd_ts");
    addTime("c_l", "c_l_ts", "c_lf_ts");
    return trace;
}

void WebView::resizeEvent(QResizeEvent* event)
{
    KxWebViewWidget::resizeEvent(event);
    m_events->fitBrowser();
    if (m_exception)
        m_exception->setGeometry(rect());
    // Passes on only the change of width: 200 when the view grows from 800 to 1000, and a negative
    // number when it shrinks. The first resize may have no valid old size to compare with.
    if (event->oldSize().isValid())
        m_dragging.widen(event->size().width() - event->oldSize().width());
}
