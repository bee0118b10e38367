#include "web/engine/KCefViewBrowserClient.h"

#include "web/bridge/jscore/InitJSCoreService.h"
#include "web/bridge/jscore/KVekExtension.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/DeveloperTools.h"
#include "web/engine/KCefViewPrivate.h"
#include "web/engine/KxWebPluginReqContextMgr.h"

#include <QDateTime>

namespace {

constexpr char EngineErrorPage[] = "chrome-error://chromewebdata/";

} // namespace

void KCefViewBrowserClient::attachView(KCefViewPrivate* view)
{
    m_view = view;
    setPlace(view ? view->widget() : nullptr,
             [view](const PageMouse::Event& event) { view->onBrowserMouseEvent(event); });
}

HRESULT KCefViewBrowserClient::createBrowser(const QString& url)
{
    if (isCreationStarted())
        return S_OK;
    corvane::InitJSCoreService();
    const QString& group = m_view->browserGroupName();
    setPlugin(group);
    if (!m_settings.extensionName.isEmpty())
        KVekExtension::registerAuthInfo(m_settings.extensionName, m_settings.extensionInformation, nullptr);
    m_trace.asked = QDateTime::currentMSecsSinceEpoch();
    kbase::xo_comptr<IJSApiCefRequestContext> newContext;
    KxWebPluginReqContextMgr::getInstance()->CreateReqContext(
        m_view->cacheName().isEmpty() ? group : m_view->cacheName(), newContext.receive(), false);
    setContext(newContext.get());
    JSApiBrowserSettings settings;
    settings.allowsAllOrigins = m_settings.allowsAllOrigins;
    if (!url.isEmpty())
        loadUrl(url);
    // A browser that is created ahead of its view's window moves into it when it has arrived.
    QWidget* const place = m_view->widget();
    return KJSCefClientDefault::createBrowser(
        {m_view->isCreatedByTempWind() ? nullptr : place, place->rect(), "KCefView"}, settings, nullptr,
        KxWebViewJsApi_Core, corvane::getDefaultBrowsersGroup(group));
}

void KCefViewBrowserClient::loadUrlWithoutHistory(const QString& url)
{
    const bool canReplace = hasPage() && !m_hasPageEnded && !isLoadPending();
    if (!canReplace || !mainFrame()->ReplaceURL(url))
        loadUrl(url);
}

QString KCefViewBrowserClient::getMainUrl() const
{
    IJSApiCefFrame* const frame = mainFrame();
    return frame ? frame->GetURL() : QString();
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

void KCefViewBrowserClient::OnAfterCreated(IJSApiCefBrowser* newBrowser)
{
    KJSCefClientDefault::OnAfterCreated(newBrowser);
    if (browser() != newBrowser)
        return;
    m_trace.created = QDateTime::currentMSecsSinceEpoch();
    if (m_settings.backgroundColor)
        newBrowser->GetHost()->SetBackgroundColor(m_settings.backgroundColor);
    const int id = newBrowser->GetIdentifier();
    KVekExtension::associateAuthInfoId(id, m_settings.extensionName, m_settings.extensionInformation);
    notify(m_view, &KCefViewPrivate::onBrowserCreated, id);
    startWaitingLoad();
}

void KCefViewBrowserClient::OnBeforeClose(IJSApiCefBrowser* closing)
{
    if (browser() != closing)
        return;
    KVekExtension::reportTrackAuthInfo(closing->GetIdentifier(), getMainUrl());
    KJSCefClientDefault::OnBeforeClose(closing);
    notify(m_view, &KCefViewPrivate::onBrowserClosed);
}

void KCefViewBrowserClient::OnRenderViewReady(IJSApiCefBrowser*)
{
    m_trace.ready = QDateTime::currentMSecsSinceEpoch();
}

void KCefViewBrowserClient::OnLoadingStateChange(IJSApiCefBrowser* browser, bool isLoading, bool canGoBack,
                                                 bool canGoForward)
{
    KJSCefClientDefault::OnLoadingStateChange(browser, isLoading, canGoBack, canGoForward);
    if (isLoading)
        m_isPageUsed = false;
    if (!std::exchange(m_isLoadTimed, true))
        m_trace.loading = QDateTime::currentMSecsSinceEpoch();
}

void KCefViewBrowserClient::OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int httpStatus)
{
    const QString url = frame->GetURL();
    if (frame->IsMain()) {
        if (url.compare(EngineErrorPage, Qt::CaseInsensitive) == 0)
            return;
        m_isLoadTimed = false;
        m_trace.loaded = QDateTime::currentMSecsSinceEpoch();
        addDeveloperTools(*frame);
        m_hasPageEnded = false;
        // Documents that aren't HTML pages don't call OnDocumentReady().
        if (!m_isPageUsed)
            usePage();
    }
    notify(m_view, &KCefViewPrivate::onLoadFinished, frame->IsMain(), frame->GetIdentifier(), url,
           httpStatus);
}

void KCefViewBrowserClient::OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame* frame, int code,
                                        const QString& text, const QString& url)
{
    if (!frame->IsMain() || !isFailure(code))
        return;
    m_isLoadTimed = false;
    m_trace.loaded = QDateTime::currentMSecsSinceEpoch();
    notify(m_view, &KCefViewPrivate::onLoadError, true, frame->GetIdentifier(), url, text, code);
}

void KCefViewBrowserClient::OnPageStays(IJSApiCefBrowser*)
{
    if (hasPage())
        notify(m_view, &KCefViewPrivate::onPageStays);
}

void KCefViewBrowserClient::OnDocumentReady(IJSApiCefBrowser*)
{
    if (getMainUrl().compare(EngineErrorPage, Qt::CaseInsensitive) == 0)
        return;
    m_hasPageEnded = false;
    m_isPageUsed = true;
    usePage();
}

void KCefViewBrowserClient::OnRenderProcessTerminated(IJSApiCefBrowser*, int)
{
    m_hasPageEnded = true;
    notify(m_view, &KCefViewPrivate::onRenderProcessTerminated);
}

bool KCefViewBrowserClient::OnBeforeBrowse(IJSApiCefBrowser* browser, IJSApiCefFrame* frame,
                                           IJSApiCefRequest* request, bool isUserGesture, bool isRedirect)
{
    return interceptsLink(*request, isUserGesture, isRedirect) ||
           KJSCefClientDefault::OnBeforeBrowse(browser, frame, request, isUserGesture, isRedirect);
}

void KCefViewBrowserClient::OnTitleChange(IJSApiCefBrowser*, const QString& title)
{
    notify(m_view, &KCefViewPrivate::onTitleChange, title);
}

void KCefViewBrowserClient::OnFaviconChange(IJSApiCefBrowser*, const QIcon& icon)
{
    // The engine takes the old page's icon away before the new one's arrives.
    if (!icon.isNull())
        notify(m_view, &KCefViewPrivate::onFaviconChange, icon);
}

bool KCefViewBrowserClient::OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent& event)
{
    notify(m_view, &KCefViewPrivate::OnPreKeyBoardEvent, event.modifiers, event.keyCode, event.type);
    return false;
}

void KCefViewBrowserClient::OnKeyEvent(IJSApiCefBrowser*, const KeyEvent& event)
{
    notify(m_view, &KCefViewPrivate::OnKeyBoardEvent, event.modifiers, event.keyCode, event.type);
}

bool KCefViewBrowserClient::OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace&)
{
    return m_view && m_view->widget()->contextMenuPolicy() == Qt::NoContextMenu;
}

void KCefViewBrowserClient::onFilesDragged(const QStringList& files)
{
    notify(m_view, &KCefViewPrivate::onDragEnter, files);
}

void KCefViewBrowserClient::onMediaRequest(bool isMainFrame, qint64 frameId, const QString& origin,
                                           quint32 permissions, int requestId)
{
    notify(m_view, &KCefViewPrivate::onRequestMediaAccessPermission, isMainFrame, frameId, origin,
           permissions, requestId);
}
