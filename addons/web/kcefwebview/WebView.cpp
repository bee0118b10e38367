#include "WebView.h"

#include "BrowserEvents.h"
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
#include "web/engine/WebBrowserCreation.h"
#include "web/engine/standins/KCefBrowserExceptionView.h"
#include "webengine/Page.h"
#include "webengine/View.h"

#include <QDateTime>
#include <QResizeEvent>
#include <QWebEngineHistory>
#include <QWebEngineScriptCollection>

namespace {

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
    // Its first view is what the library was loaded for.
    static bool isLoadedBefore = false;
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
    m_events->setView(nullptr);
    m_object = nullptr;
    const auto browser = m_browser;
    detach();
    if (!browser)
        return;
    // The browser ends when it is ready to, not in the middle of this.
    if (QWidget* widget = corvane::GetBrowserHandle(browser.get())) {
        widget->hide();
        widget->setParent(nullptr);
    }
    browser->GetHost()->CloseBrowser(true);
}

WebView* WebView::find(int browserId)
{
    return viewsByBrowser().value(browserId);
}

IJSApiCefClient* WebView::events() const
{
    return m_events.get();
}

void WebView::release()
{
    hide();
    // Its owner hears no more of it, nor does the page reach anybody.
    disconnect();
    closeBrowser();
    deleteLater();
}

void WebView::createBrowser(const QString& url, const QString& cachePath)
{
    if (std::exchange(m_isAsked, true)) {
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
    m_pluginAuth = {};
    m_pluginAuth.ensureAuthorizer(m_browserGroupName);
    JSApiBrowserSettings settings;
    settings.backgroundColor = m_background;
    settings.allowsAllOrigins = m_allowsAllOrigins;
    settings.notifiesPopup = true;
    const HRESULT result = corvane::CreateWebBrowserWithJSApi(
        {this, rect(), "KxCefWebView"}, m_events.get(), {}, settings, m_context.get(),
        &PageQueries::instance(), m_jsApi, nullptr, corvane::getDefaultBrowsersGroup(m_browserGroupName));
    if (result == S_OK)
        return;
    m_isAsked = false;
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
    m_hasExceptionClose = show;
    if (m_exception)
        m_exception->showCloseButton(show);
}

void WebView::loadAgain()
{
    hideException();
    if (!m_browser)
        createBrowser({}, m_cachePath); // the address still waits
    else if (page()->history()->count() > 0)
        reload(false);
    else
        loadUrl(m_navigateUrl);
}

// It goes with this view as long as nobody takes it.
IJSApiCefClient* WebView::makeWindow()
{
    auto* container = new KxWebViewContainer(this, KxWebView_Cef, {}, m_jsApi, {});
    auto* window = static_cast<WebView*>(container->getWebInterface());
    window->awaitBrowser();
    connect(window, &WebView::browserCreated, this, [=] {
        // Later browsers are its new owner's business.
        disconnect(window, &WebView::browserCreated, this, nullptr);
        Q_EMIT newBrowserWindowCreated(window->m_browser->GetIdentifier(), container);
    });
    return window->events();
}

void WebView::makeContext(const QString& cachePath)
{
    IJSApiCefService* service = GetJSApiCefService();
    if (m_context || !service)
        return;
    JSApiRequestContextSettings settings;
    settings.cachePath = m_keepsNothing ? QString() : cachePath;
    settings.ignoresCertificateErrors = m_ignoresCertificateErrors || KWebViewDebugFlag::IsIgnoreSSLError();
    service->CreateRequestContext(settings, m_context.receive());
    KxWebPluginReqContextMgr::getInstance()->RegisterContextScheme(m_context.get());
}

void WebView::attach(IJSApiCefBrowser* browser)
{
    m_browser = browser;
    m_isAsked = true;
    m_context = browser->GetHost()->GetRequestContext();
    viewsByBrowser()[browser->GetIdentifier()] = this;
    stamp("c_cbf_ts");
    if (QWidget* widget = corvane::GetBrowserHandle(browser)) {
        if (widget->parentWidget() != this)
            widget->setParent(this);
        widget->setGeometry(rect());
        widget->show();
        followMouse(widget);
    }
    connect(page(), &QWebEnginePage::iconChanged, this,
            [this](const QIcon& icon) { Q_EMIT faviconChange({icon}); });
    m_downloads.follow(*page());
    for (const QWebEngineScript& script : std::as_const(m_injectedScripts))
        page()->scripts().insert(script);
    if (!qFuzzyIsNull(m_zoomLevel))
        setZoomLevel(float(m_zoomLevel));
    if (m_watchesResources)
        watchResources();
    attachAccountCookies();
    for (const auto& use : std::exchange(m_waitingCookies, {}))
        withCookies(use);
    // Cookies that hosts set now are there with the first request.
    const QPointer<WebView> self = this;
    Q_EMIT sigBrowserCreated(browser->GetIdentifier());
    if (self)
        Q_EMIT browserCreated();
    // Who hears of it may have closed it again.
    if (self && m_browser && m_waitingLoad)
        std::exchange(m_waitingLoad, {})();
}

void WebView::detach()
{
    if (!m_browser)
        return;
    viewsByBrowser().remove(m_browser->GetIdentifier());
    m_mouse.follow(nullptr, {});
    m_mediaRequests.clear();
    m_browser = nullptr;
    m_hasPage = false;
    m_isAsked = false;
}

webengine::Page* WebView::page() const
{
    const auto view = qobject_cast<webengine::View*>(corvane::GetBrowserHandle(m_browser.get()));
    return view ? view->page() : nullptr;
}

void WebView::pageIsReady()
{
    m_hasPage = true;
    // Others scroll as they like, and as their own style says.
    if (m_isXScrollBarOff || m_isYScrollBarOff)
        applyScrollBars();
    const QPointer<WebView> guard(this);
    corvane::callPageObject(m_object, "cefInitialize", getMainFrameLoadedUrl().toString());
    if (!guard)
        return;
    for (const QString& script : std::exchange(m_waitingScripts, {}))
        executeJavaScript(script);
}

void WebView::setJavaScriptObject(QObject* object)
{
    m_object = object;
    if (m_hasPage)
        corvane::callPageObject(m_object, "cefInitialize", getMainFrameLoadedUrl().toString());
}

void WebView::withCookies(std::function<void(IJSApiCefCookieManager&)> use)
{
    // In the order in which they were asked for.
    if (m_context && m_waitingCookies.empty())
        use(*m_context->GetCookieManager());
    else
        m_waitingCookies.push_back(std::move(use));
}

void WebView::setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished)
{
    withCookies([=](IJSApiCefCookieManager& cookies) {
        if (!cookies.SetCookie(url, cookie, finished) && finished)
            finished(false);
    });
}

void WebView::deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished)
{
    // Without an address all cookies would go.
    if (url.isEmpty()) {
        if (finished)
            finished(0);
        return;
    }
    withCookies([=](IJSApiCefCookieManager& cookies) {
        if (!cookies.DeleteCookies(url, name, finished) && finished)
            finished(0);
    });
}

void WebView::retrieveCookie(const QString& url, std::function<void(const QList<QNetworkCookie>&)> finished)
{
    withCookies([=](IJSApiCefCookieManager& cookies) {
        if (finished && !cookies.VisitUrlCookies(url, finished))
            finished({});
    });
}

void WebView::clearCookie()
{
    withCookies([](IJSApiCefCookieManager& cookies) { cookies.DeleteCookies({}, {}, {}); });
}

// The account gives its own services their cookies, for as long as this view lives.
void WebView::attachAccountCookies()
{
    kacctoutsdk::KAccountSdkProxy* account = m_hasAccountCookies ? corvane::accountSdk() : nullptr;
    if (kacctoutsdk::IAuthProvider* provider = account ? account->getAuthProvider() : nullptr)
        provider->attachBrowserCookies(
            this, [this](const QString& url, const QNetworkCookie& cookie) { setCookie(url, cookie, {}); },
            [this](const QString& url, const QString& name) { deleteCookie(url, name, {}); },
            [this](const QString& script) { executeJavaScript(script); });
}

void WebView::askForMedia(bool isMainFrame, qint64 frameId, const QString& origin, quint32 permissions,
                          std::function<void(quint32)> answer)
{
    const int id = m_mediaRequests.add(m_wishes.media, permissions, std::move(answer));
    if (id < 0)
        return;
    QMetaObject::invokeMethod(
        this, [=] { Q_EMIT requestMediaAccessPermission(isMainFrame, frameId, origin, permissions, id); },
        Qt::QueuedConnection);
}

void WebView::followMouse(QWidget* browser)
{
    m_mouse.follow(browser, [this](const PageMouse::Event& event) {
        QMetaObject::invokeMethod(
            this,
            [=] {
                m_dragging.take(event);
                Q_EMIT chromeWidgetWinMessage(0, event.message, event.wParam(), event.lParam());
            },
            Qt::QueuedConnection);
    });
}

void WebView::stamp(const char* key)
{
    m_trace[key] = QDateTime::currentMSecsSinceEpoch();
}

QVariantMap WebView::getBrowserTraceInfo()
{
    QVariantMap trace = m_trace;
    const auto addTime = [&](const char* key, const char* from, const char* to) {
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
    if (QWidget* widget = corvane::GetBrowserHandle(m_browser.get()))
        widget->setGeometry(rect());
    if (m_exception)
        m_exception->setGeometry(rect());
    if (event->oldSize().isValid())
        m_dragging.widen(event->size().width() - event->oldSize().width());
}
