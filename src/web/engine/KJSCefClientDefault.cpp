#include "web/engine/KJSCefClientDefault.h"

#include "core/Launching.h"
#include "platform/krt/ksafe.h"
#include "web/bridge/jscore/KPluginBrowserAuth.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/WebBrowserCreation.h"

#include <QNetworkCookie>
#include <QWidget>

namespace {

constexpr int Aborted = -3; // error code of the engine

QString overflowScript(const char* property, bool isHidden)
{
    return QStringLiteral("document.documentElement.style.%1 = '%2'")
        .arg(QLatin1String(property), QLatin1String(isHidden ? "hidden" : "auto"));
}

} // namespace

KJSCefClientDefault::KJSCefClientDefault() = default;

KJSCefClientDefault::~KJSCefClientDefault() = default;

void KJSCefClientDefault::setPlace(QWidget* place, WindowWinHandler::MouseListener listener)
{
    m_window.setPlace(place, std::move(listener));
    m_window.attachBrowserWindow(m_browser.get());
    fitBrowser();
}

void KJSCefClientDefault::fitBrowser()
{
    m_window.resizeBrowserWindow(m_browser.get());
}

void KJSCefClientDefault::setPlugin(const QString& name)
{
    m_pluginAuth = std::make_unique<KPluginBrowserAuth>();
    m_pluginAuth->ensureAuthorizer(name);
}

HRESULT KJSCefClientDefault::createBrowser(const JSApiWindowInfo& window,
                                           const JSApiBrowserSettings& settings,
                                           IJSApiCefMessageRouterBrowserSideHandler* queries,
                                           KxWebViewCefJsApiFlag jsApi, IJSApiBrowsersGroup* group)
{
    // The browser may arrive before the call returns.
    if (std::exchange(m_isCreationStarted, true))
        return S_OK;
    // The URL is loaded later, so that the owner can set cookies before.
    const HRESULT result = corvane::CreateWebBrowserWithJSApi(window, this, {}, settings, m_context.get(),
                                                              queries, jsApi, nullptr, group);
    if (result != S_OK)
        m_isCreationStarted = false;
    return result;
}

void KJSCefClientDefault::closeBrowser()
{
    const auto browser = m_browser;
    if (!browser) {
        m_unwantedCount += std::exchange(m_isCreationStarted, false);
        return;
    }
    // The owner may be in its destructor, and must not delete the engine's widget.
    if (QWidget* const widget = corvane::GetBrowserHandle(browser.get())) {
        widget->hide();
        widget->setParent(nullptr);
    }
    browser->GetHost()->CloseBrowser(true);
}

void KJSCefClientDefault::loadUrl(const QString& url)
{
    const bool wasLoadPending = m_isLoadPending;
    load([=](IJSApiCefFrame& frame) { frame.LoadURL(url); });
    // The address goes to a program and the page stays, so the engine reports no end of a load.
    if (krt::ksafe::suiteSchemes().contains(QUrl(url).scheme()))
        m_isLoadPending = wasLoadPending;
}

void KJSCefClientDefault::load(std::function<void(IJSApiCefFrame&)> load)
{
    m_waitingLoad = std::move(load);
    m_isLoadPending = true;
    startWaitingLoad();
}

void KJSCefClientDefault::startWaitingLoad()
{
    IJSApiCefFrame* const frame = mainFrame();
    if (frame && m_waitingLoad)
        std::exchange(m_waitingLoad, {})(*frame);
}

void KJSCefClientDefault::run(const QString& script)
{
    if (IJSApiCefFrame* const frame = mainFrame())
        frame->ExecuteJavaScript(script, frame->GetURL(), 0);
}

void KJSCefClientDefault::executeJavaScript(const QString& script)
{
    // Before the first page has loaded, scripts would run in an empty one and be lost.
    if (m_hasPage)
        run(script);
    else
        m_waitingScripts << script;
}

void KJSCefClientDefault::hideScrollBars(bool x, bool y)
{
    const bool isXChanged = std::exchange(m_rules.isXScrollBarHidden, x) != x;
    const bool isYChanged = std::exchange(m_rules.isYScrollBarHidden, y) != y;
    if (isXChanged && m_hasPage)
        run(overflowScript("overflowX", x));
    if (isYChanged && m_hasPage)
        run(overflowScript("overflowY", y));
}

void KJSCefClientDefault::usePage()
{
    const kbase::xo_comptr<IJSApiCefClient> alive(this); // the page's object may delete the widget
    m_hasPage = true;
    // Other pages keep the scroll bars of their own style.
    if (m_rules.isXScrollBarHidden)
        run(overflowScript("overflowX", true));
    if (m_rules.isYScrollBarHidden)
        run(overflowScript("overflowY", true));
    onPageReady();
    for (const QString& script : std::exchange(m_waitingScripts, {}))
        run(script);
}

bool KJSCefClientDefault::isFailure(int code) const
{
    // A load is aborted if it is refused, or if another page or a download replaces it.
    return code != Aborted || !(m_hasPage || (m_browser && m_browser->IsLoading()));
}

void KJSCefClientDefault::setContext(IJSApiCefRequestContext* context)
{
    m_context = context;
    if (!context)
        return;
    for (const CookieUse& use : std::exchange(m_waitingCookies, {}))
        withCookies(use);
}

void KJSCefClientDefault::withCookies(CookieUse use)
{
    if (IJSApiCefCookieManager* const cookies = m_context ? m_context->GetCookieManager() : nullptr)
        use(*cookies);
    else
        m_waitingCookies.push_back(std::move(use));
}

void KJSCefClientDefault::setCookie(const QString& url, const QNetworkCookie& cookie,
                                    std::function<void(bool)> finished)
{
    withCookies([=](IJSApiCefCookieManager& cookies) {
        if (!cookies.SetCookie(url, cookie, finished) && finished)
            finished(false);
    });
}

void KJSCefClientDefault::deleteCookie(const QString& url, const QString& name,
                                       std::function<void(int)> finished)
{
    // For an empty URL the engine would delete all cookies.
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

void KJSCefClientDefault::OnAfterCreated(IJSApiCefBrowser* browser)
{
    if (m_unwantedCount > 0) {
        --m_unwantedCount;
        browser->GetHost()->CloseBrowser(true);
        return;
    }
    m_isCreationStarted = true;
    m_browser = browser;
    setContext(browser->GetHost()->GetRequestContext());
    m_window.setBrowser(browser);
    m_window.attachBrowserWindow(browser);
    fitBrowser();
}

void KJSCefClientDefault::OnBeforeClose(IJSApiCefBrowser* browser)
{
    if (m_browser.get() != browser)
        return;
    m_window.detach();
    m_mediaRequests.clear();
    m_browser = nullptr;
    m_isCreationStarted = false;
    m_isFirstLoadPending = true;
    m_hasPage = false;
}

void KJSCefClientDefault::OnLoadingStateChange(IJSApiCefBrowser*, bool isLoading, bool, bool)
{
    if (!isLoading)
        m_isFirstLoadPending = m_isLoadPending = false;
}

bool KJSCefClientDefault::interceptsLink(IJSApiCefRequest& request, bool isUserGesture, bool isRedirect) const
{
    return m_rules.interceptsLinks && isUserGesture && !isRedirect && !request.IsForm() &&
           request.GetResourceType() == IJSApiCefRequest::MainFrame;
}

bool KJSCefClientDefault::OnBeforeBrowse(IJSApiCefBrowser* browser, IJSApiCefFrame* frame,
                                         IJSApiCefRequest* request, bool, bool)
{
    const QString url = request->GetURL();
    if (krt::ksafe::suiteSchemes().contains(QUrl(url).scheme())) {
        corvane::gotoUri(url);
        return true;
    }
    return m_pluginAuth &&
           !m_pluginAuth->checkBrowserUrl(url, browser->GetIdentifier(), frame->GetIdentifier());
}

bool KJSCefClientDefault::OnDragEnter(IJSApiCefBrowser*, const QStringList& files)
{
    if (m_rules.isDragEnabled)
        onFilesDragged(files);
    return !m_rules.isDragEnabled;
}

bool KJSCefClientDefault::OnSetFocus(IJSApiCefBrowser* browser)
{
    return (m_isFirstLoadPending && m_rules.waitsForPage) || !WindowWinHandler::isBrowserVisible(browser);
}

bool KJSCefClientDefault::OnRequestMediaAccessPermission(IJSApiCefBrowser*, IJSApiCefFrame* frame,
                                                         const QString& origin, quint32 permissions,
                                                         std::function<void(quint32)> answer)
{
    if (!answer)
        return false;
    const int id = m_mediaRequests.add(m_rules.media, permissions, std::move(answer));
    if (id >= 0)
        onMediaRequest(frame->IsMain(), frame->GetIdentifier(), origin, permissions, id);
    return true;
}
