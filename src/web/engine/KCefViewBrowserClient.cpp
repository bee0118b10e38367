#include "web/engine/KCefViewBrowserClient.h"

#include "core/Launching.h"
#include "platform/krt/ksafe.h"
#include "web/bridge/jscore/InitJSCoreService.h"
#include "web/bridge/jscore/KPluginBrowserAuth.h"
#include "web/bridge/jscore/KVekExtension.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/DeveloperTools.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/JavaScriptText.h"
#include "web/engine/KCefViewPrivate.h"
#include "web/engine/KxWebPluginReqContextMgr.h"
#include "web/engine/WebBrowserCreation.h"

#include <QDateTime>

#include <algorithm>

namespace {

constexpr char EngineErrorPage[] = "chrome-error://chromewebdata/";
constexpr int Aborted = -3; // the engine's code

bool isSuiteAddress(const QString& url)
{
    const QStringList& schemes = krt::ksafe::suiteSchemes();
    return std::any_of(schemes.begin(), schemes.end(),
                       [&](const QString& scheme) { return url.startsWith(scheme + ':'); });
}

void finish(const std::function<void(bool)>& finished, bool ok)
{
    if (finished)
        finished(ok);
}

} // namespace

// Calls the view's method from the event loop, if there is a view then.
template<typename... Parameters, typename... Arguments>
void KCefViewBrowserClient::tell(void (KCefViewPrivate::*method)(Parameters...),
                                 const Arguments&... arguments)
{
    KCefViewPrivate* view = m_view;
    if (view)
        QMetaObject::invokeMethod(
            view, [=] { (view->*method)(arguments...); }, Qt::QueuedConnection);
}

void KCefViewBrowserClient::attachView(KCefViewPrivate* view)
{
    m_view = view;
    m_window.setPlace(view ? view->widget() : nullptr,
                      [view](const PageMouse::Event& event) { view->onBrowserMouseEvent(event); });
}

HRESULT KCefViewBrowserClient::createBrowser(const QString& url)
{
    if (m_isCreationStarted)
        return S_OK;
    if (!m_view)
        return NoBrowser;
    corvane::InitJSCoreService();
    m_pluginAuth = std::make_shared<KPluginBrowserAuth>();
    m_pluginAuth->ensureAuthorizer(m_view->browserGroupName());
    if (!m_settings.extensionName.isEmpty())
        KVekExtension::registerAuthInfo(m_settings.extensionName, m_settings.extensionInformation, nullptr);
    m_trace.asked = QDateTime::currentMSecsSinceEpoch();
    makeContext();
    JSApiBrowserSettings settings;
    settings.allowsAllOrigins = m_settings.allowsAllOrigins;
    // A browser that is made ahead of its view's window comes into it when it is there.
    QWidget* const place = m_view->widget();
    const JSApiWindowInfo window = {m_view->isCreatedByTempWind() ? nullptr : place, place->rect(),
                                    "KCefView"};
    // The browser may be there before the call returns.
    m_isCreationStarted = true;
    const HRESULT result = corvane::CreateWebBrowserWithJSApi(
        window, this, url, settings, m_context.get(), nullptr, KxWebViewJsApi_Core, nullptr,
        corvane::getDefaultBrowsersGroup(m_view->browserGroupName()));
    if (result == S_OK)
        return S_OK;
    m_isCreationStarted = false;
    for (const WaitingCookie& cookie : std::exchange(m_waitingCookies, {}))
        finish(cookie.finished, false);
    return NoBrowser;
}

void KCefViewBrowserClient::makeContext()
{
    const QString name = m_view->cacheName().isEmpty() ? m_view->browserGroupName() : m_view->cacheName();
    KxWebPluginReqContextMgr::getInstance()->CreateReqContext(name, m_context.receive(), false);
    if (!m_context)
        return;
    for (WaitingCookie& cookie : std::exchange(m_waitingCookies, {}))
        setCookie(cookie.url, cookie.cookie, std::move(cookie.finished));
}

void KCefViewBrowserClient::closeBrowser()
{
    const auto browser = m_browser;
    if (!browser)
        return;
    // The view may be on its way out, and must not take the engine's widget with it.
    if (QWidget* widget = corvane::GetBrowserHandle(browser.get())) {
        widget->hide();
        widget->setParent(nullptr);
    }
    browser->GetHost()->CloseBrowser(true);
}

IJSApiCefFrame* KCefViewBrowserClient::mainFrame() const
{
    return m_browser ? m_browser->GetMainFrame() : nullptr;
}

HRESULT KCefViewBrowserClient::loadUrl(const QString& url)
{
    IJSApiCefFrame* frame = mainFrame();
    if (!frame) {
        m_waitingUrl = url;
        return NoBrowser;
    }
    frame->LoadURL(url);
    return S_OK;
}

HRESULT KCefViewBrowserClient::loadUrlWithoutHistory(const QString& url)
{
    const bool isPageAlive = mainFrame() && !m_hasPageEnded;
    const QString script = isPageAlive ? corvane::replacePageScript(QUrl(getMainUrl()), url) : QString();
    return script.isEmpty() ? loadUrl(url) : runScript(script);
}

QString KCefViewBrowserClient::getMainUrl() const
{
    IJSApiCefFrame* frame = mainFrame();
    return frame ? frame->GetURL() : QString();
}

HRESULT KCefViewBrowserClient::runScript(const QString& script)
{
    IJSApiCefFrame* frame = mainFrame();
    if (!frame)
        return NoBrowser;
    frame->ExecuteJavaScript(script, frame->GetURL(), 0);
    return S_OK;
}

HRESULT KCefViewBrowserClient::executeJavaScript(const QString& script)
{
    // Until the first page is there, scripts would run in an empty one and be lost.
    if (m_hasPage)
        return runScript(script);
    m_waitingScripts << script;
    return m_browser ? S_OK : E_FAIL;
}

HRESULT KCefViewBrowserClient::disableScrollBar(bool disable)
{
    return runScript(disable ? "document.documentElement.style.overflow = 'hidden'"
                             : "document.documentElement.style.overflow = 'auto'");
}

HRESULT KCefViewBrowserClient::disableXScrollBar(bool disable)
{
    return runScript(disable ? "document.documentElement.style.overflowX = 'hidden'"
                             : "document.documentElement.style.overflowX = 'auto'");
}

HRESULT KCefViewBrowserClient::disableYScrollBar(bool disable)
{
    return runScript(disable ? "document.documentElement.style.overflowY = 'hidden'"
                             : "document.documentElement.style.overflowY = 'auto'");
}

HRESULT KCefViewBrowserClient::focusInWebView(bool hasFocus)
{
    if (!m_browser)
        return NoBrowser;
    m_browser->GetHost()->SetFocus(hasFocus);
    return S_OK;
}

bool KCefViewBrowserClient::setWindowBackgroundColor(quint32 argb)
{
    return m_browser && m_browser->GetHost()->SetBackgroundColor(argb);
}

void KCefViewBrowserClient::setCookie(const QString& url, const QNetworkCookie& cookie,
                                      std::function<void(bool)> finished)
{
    if (!m_context) {
        m_waitingCookies.push_back({url, cookie, std::move(finished)});
        return;
    }
    IJSApiCefCookieManager* cookies = m_context->GetCookieManager();
    if (!cookies || !cookies->SetCookie(url, cookie, finished))
        finish(finished, false);
}

bool KCefViewBrowserClient::deleteCookie(const QString& url, const QString& name,
                                         std::function<void(int)> finished)
{
    IJSApiCefCookieManager* cookies = m_context ? m_context->GetCookieManager() : nullptr;
    return cookies && cookies->DeleteCookies(url, name, std::move(finished));
}

QVariantMap KCefViewBrowserClient::getBrowserTraceInfo() const
{
    QVariantMap trace = {{"c_cb_ts", m_trace.asked},
                         {"c_cbf_ts", m_trace.created},
                         {"c_l_ts", m_trace.loading},
                         {"c_l_rd_ts", m_trace.ready},
                         {"c_lf_ts", m_trace.loaded}};
    for (auto extra = m_traceExtras.begin(); extra != m_traceExtras.end(); ++extra)
        trace[extra.key()] = extra.value();
    return trace;
}

void KCefViewBrowserClient::OnAfterCreated(IJSApiCefBrowser* browser)
{
    if (m_browser)
        return;
    m_browser = browser;
    if (!m_view) {
        // It was given up before it was there.
        closeBrowser();
        return;
    }
    m_trace.created = QDateTime::currentMSecsSinceEpoch();
    m_window.setBrowser(browser);
    KVekExtension::associateAuthInfoId(browser->GetIdentifier(), m_settings.extensionName,
                                       m_settings.extensionInformation);
    tell(&KCefViewPrivate::onBrowserCreated, browser->GetIdentifier());
    if (!m_waitingUrl.isEmpty())
        loadUrl(std::exchange(m_waitingUrl, {}));
}

void KCefViewBrowserClient::OnBeforeClose(IJSApiCefBrowser* browser)
{
    if (m_browser.get() != browser)
        return;
    KVekExtension::reportTrackAuthInfo(browser->GetIdentifier(), getMainUrl());
    m_window.detach();
    m_isCreationStarted = false;
    m_hasPage = false;
    m_mediaRequests.clear();
    m_browser = nullptr;
}

void KCefViewBrowserClient::OnRenderViewReady(IJSApiCefBrowser*)
{
    m_trace.ready = QDateTime::currentMSecsSinceEpoch();
}

void KCefViewBrowserClient::OnLoadingStateChange(IJSApiCefBrowser*, bool isLoading, bool, bool)
{
    if (!std::exchange(m_isLoadTimed, true))
        m_trace.loading = QDateTime::currentMSecsSinceEpoch();
    if (!isLoading)
        m_isFirstLoadPending = false;
}

void KCefViewBrowserClient::OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int httpStatus)
{
    if (!frame)
        return;
    m_isFirstLoadPending = false;
    const QString url = frame->GetURL();
    if (frame->IsMain()) {
        if (url.compare(EngineErrorPage, Qt::CaseInsensitive) == 0)
            return;
        m_isLoadTimed = false;
        m_trace.loaded = QDateTime::currentMSecsSinceEpoch();
        addDeveloperTools(*frame);
        m_hasPage = true;
        m_hasPageEnded = false;
        for (const QString& script : std::exchange(m_waitingScripts, {}))
            runScript(script);
    }
    tell(&KCefViewPrivate::onLoadFinished, frame->IsMain(), frame->GetIdentifier(), url, httpStatus);
}

void KCefViewBrowserClient::OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame* frame, int code,
                                        const QString& text, const QString& url)
{
    // A page that was kept from going elsewhere, or wanted to open a program, is still there.
    const bool staysOnPage = m_hasPage && code == Aborted;
    if (!frame || !frame->IsMain() || staysOnPage)
        return;
    m_isLoadTimed = false;
    m_trace.loaded = QDateTime::currentMSecsSinceEpoch();
    tell(&KCefViewPrivate::onLoadError, true, frame->GetIdentifier(), url, text, code);
}

void KCefViewBrowserClient::OnRenderProcessTerminated(IJSApiCefBrowser*, int)
{
    m_hasPageEnded = true;
    tell(&KCefViewPrivate::onRenderProcessTerminated);
}

bool KCefViewBrowserClient::OnBeforeBrowse(IJSApiCefBrowser* browser, IJSApiCefFrame* frame,
                                           IJSApiCefRequest* request, bool isUserGesture, bool isRedirect)
{
    if (!request)
        return false;
    const bool isInMainFrame = request->GetResourceType() == IJSApiCefRequest::MainFrame;
    if (m_settings.interceptsLinks && isInMainFrame && isUserGesture && !isRedirect)
        return true;
    const QString url = request->GetURL();
    if (isSuiteAddress(url)) {
        corvane::gotoUri(url);
        return true;
    }
    return m_pluginAuth &&
           !m_pluginAuth->checkBrowserUrl(url, browser->GetIdentifier(), frame ? frame->GetIdentifier() : 0);
}

void KCefViewBrowserClient::OnTitleChange(IJSApiCefBrowser*, const QString& title)
{
    tell(&KCefViewPrivate::onTitleChange, title);
}

void KCefViewBrowserClient::OnFaviconChange(IJSApiCefBrowser*, const QIcon& icon)
{
    // The engine takes the old page's icon away before the new one's comes.
    if (!icon.isNull())
        tell(&KCefViewPrivate::onFaviconChange, icon);
}

bool KCefViewBrowserClient::OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent& event)
{
    tell(&KCefViewPrivate::OnPreKeyBoardEvent, event.modifiers, event.keyCode, event.type);
    return false;
}

void KCefViewBrowserClient::OnKeyEvent(IJSApiCefBrowser*, const KeyEvent& event)
{
    tell(&KCefViewPrivate::OnKeyBoardEvent, event.modifiers, event.keyCode, event.type);
}

bool KCefViewBrowserClient::OnDragEnter(IJSApiCefBrowser*, const QStringList& files)
{
    if (m_settings.isDragEnabled)
        tell(&KCefViewPrivate::onDragEnter, files);
    return !m_settings.isDragEnabled;
}

bool KCefViewBrowserClient::OnSetFocus(IJSApiCefBrowser* browser)
{
    return (m_isFirstLoadPending && m_settings.waitsForPage) || !m_window.isBrowserVisible(browser);
}

bool KCefViewBrowserClient::OnRequestMediaAccessPermission(IJSApiCefBrowser*, IJSApiCefFrame* frame,
                                                           const QString& origin, quint32 permissions,
                                                           std::function<void(quint32)> answer)
{
    if (!answer)
        return false;
    const int id = m_mediaRequests.add(m_settings.media, permissions, std::move(answer));
    if (id >= 0)
        tell(&KCefViewPrivate::onRequestMediaAccessPermission, !frame || frame->IsMain(),
             frame ? frame->GetIdentifier() : -1, origin, permissions, id);
    return true;
}
