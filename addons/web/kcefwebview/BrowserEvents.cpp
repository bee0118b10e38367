/*
 * Translates the callbacks of the browser engine into state changes and signals of the WebView.
 * What only informs the host mostly goes through notify(), which runs the function later from the
 * event loop. Where the engine needs an answer, the signal is emitted directly and the host's slot
 * writes its decision into a variable. A slot can delete the view, so m_view, or a QPointer inside
 * the queued functions, is checked again after an emission before the view is used further.
 */
#include "BrowserEvents.h"

#include "ContextMenu.h"
#include "WebView.h"

#include "web/containers/KxCefWebViewContainer.h"
#include "webengine/Page.h"

#include <QDesktopServices>

namespace {

// The engine's codes for errors.
constexpr int Failed = -2;
constexpr int FirstErrorStatus = 400;

} // namespace

void BrowserEvents::setView(WebView* view)
{
    m_view = view;
    setPlace(view, [view](const PageMouse::Event& event) { view->takeMouse(event); });
}

void BrowserEvents::OnAfterCreated(IJSApiCefBrowser* newBrowser)
{
    KJSCefClientDefault::OnAfterCreated(newBrowser);
    // The base class runs first, because browser() is compared with the new browser after it. Any
    // other browser isn't attached to the view.
    if (browser() != newBrowser)
        return;
    if (m_view)
        m_view->attach(newBrowser);
    // The host can have closed the browser in attach().
    startWaitingLoad();
}

void BrowserEvents::OnBeforeClose(IJSApiCefBrowser* closing)
{
    if (browser() != closing)
        return;
    // The view lets go of the browser before the base class handles the closing. The host is told
    // after both.
    if (m_view)
        m_view->detach();
    KJSCefClientDefault::OnBeforeClose(closing);
    notify(m_view, [](WebView& view) { Q_EMIT view.windowDestroying(); });
}

void BrowserEvents::OnRenderViewReady(IJSApiCefBrowser*)
{
    if (m_view)
        m_view->stamp("c_l_rd_ts");
}

// Asks in a fixed order, and the first that takes the popup ends the search: a waiting clone,
// openURLFromTab() for background tabs, interceptBrowser(), checkIsNewBrowserWindowCreated(), and
// at last the popup policy. The result is false only if nobody has taken it and the policy is
// KxWebViewPopup_Open.
bool BrowserEvents::OnBeforePopup(IJSApiCefBrowser* browser, const Popup& popup, IJSApiCefClient** client)
{
    if (!m_view)
        return true;
    if (KxCefWebViewContainer::isCloneName(popup.frameName)) {
        // If the copy has been deleted, the window isn't needed.
        KxCefWebViewContainer* clone = KxCefWebViewContainer::findClonedContainer(popup.frameName);
        auto copy = clone ? static_cast<WebView*>(clone->getWebInterface()) : nullptr;
        // A copy that already has a browser doesn't get a second one.
        if (copy && !copy->isBrowserCreated()) {
            *client = &copy->events();
            (*client)->AddRef();
        }
        return true;
    }
    if (popup.disposition == QWebEnginePage::WebBrowserBackgroundTab) {
        bool isHandled = false;
        Q_EMIT m_view->openURLFromTab({popup.url, popup.disposition, popup.isUserGesture}, isHandled);
        // If the slot has deleted the view, nobody is left to ask, so the popup counts as handled.
        if (isHandled || !m_view)
            return true;
    }
    bool isIntercepted = false;
    // Emitted directly, because the slot's answer in isIntercepted is read right after it.
    Q_EMIT m_view->interceptBrowser(isIntercepted,
                                    {popup.url, popup.frameName, popup.disposition, popup.isUserGesture});
    if (isIntercepted || !m_view)
        return true;
    bool isWanted = false;
    Q_EMIT m_view->checkIsNewBrowserWindowCreated(isWanted);
    if (isWanted && m_view) {
        *client = m_view->makeWindow();
        (*client)->AddRef();
    }
    if (isWanted || !m_view)
        return true;
    const KxWebViewPopupPolicy policy = m_view->wishes().popups;
    if (policy == KxWebViewPopup_Report)
        notify(m_view, [url = popup.url, frame = browser->GetMainFrame()->GetIdentifier(),
                        disposition = popup.disposition](WebView& view) {
            Q_EMIT view.popupWindow(url, frame, disposition);
        });
    // With KxWebViewPopup_Report, the host gets a signal, but the result is still true.
    return policy != KxWebViewPopup_Open;
}

QSize BrowserEvents::GetPopupSize(IJSApiCefBrowser*)
{
    return m_view ? m_view->wishes().popupSize : QSize();
}

void BrowserEvents::OnLoadStart(IJSApiCefBrowser*, IJSApiCefFrame* frame)
{
    if (!m_view)
        return;
    m_view->stamp("c_l_ts");
    // Removes what a failed load before this one has left, both the error text and the failure
    // display.
    m_view->setError({});
    m_view->hideException();
    // The values are taken from the frame now, so that the queued function doesn't need the frame
    // pointer.
    const KxWebViewFrame started = {frame->GetIdentifier(), frame->GetName(), frame->GetURL(),
                                    frame->IsMain()};
    notify(m_view, [=](WebView& view) {
        // The signal takes a pointer that isn't const, but the captured value is const in the
        // lambda. The pointer is valid only during the emission, so a slot must copy what it wants
        // to keep.
        KxWebViewFrame copy = started;
        Q_EMIT view.loadStart(&copy);
    });
}

void BrowserEvents::OnDocumentReady(IJSApiCefBrowser*)
{
    notify(m_view, [](WebView& view) { view.events().usePage(); });
}

void BrowserEvents::OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int httpStatus)
{
    if (!m_view)
        return;
    m_view->stamp("c_lf_ts");
    // Replaces the status that OnRenderProcessTerminated() may have stored for an earlier page.
    m_view->setTerminationStatus(-1);
    notify(m_view, [url = frame->GetURL(), httpStatus](WebView& view) {
        const QPointer<WebView> shown = &view;
        Q_EMIT view.resourceResponse(QUrl(url));
        // A status of 404 causes both signals, and one of 200 only resourceResponse().
        if (shown && httpStatus >= FirstErrorStatus)
            Q_EMIT view.resourceLoadError(url, httpStatus);
    });
    notify(m_view, [isMain = frame->IsMain(), id = frame->GetIdentifier(), url = frame->GetURL(),
                    httpStatus](WebView& view) {
        // Each of the following steps runs code of the host that can delete the view, so shown is
        // checked before each signal.
        const QPointer<WebView> shown = &view;
        // Documents that aren't HTML pages don't call OnDocumentReady().
        if (!view.events().hasPage())
            view.events().usePage();
        if (shown)
            Q_EMIT view.loadFinishedWithDetail(isMain, id, url, httpStatus);
        if (shown)
            Q_EMIT view.loadFinishedWithCode(QUrl(url), httpStatus);
        // A page with an HTTP error such as 404 also counts as finished here. OnLoadError()
        // reports false.
        if (shown)
            Q_EMIT view.loadFinished(true);
    });
}

void BrowserEvents::OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame* frame, int code, const QString& text,
                                const QString& url)
{
    // Codes that isFailure() doesn't count as failures change nothing and aren't reported.
    if (!m_view || !isFailure(code))
        return;
    m_view->stamp("c_lf_ts");
    m_view->setError(text);
    notify(m_view, [=](WebView& view) { Q_EMIT view.resourceLoadError(url, code); });
    notify(m_view, [=, isMain = frame->IsMain(), id = frame->GetIdentifier()](WebView& view) {
        const QPointer<WebView> shown = &view;
        Q_EMIT view.loadError(isMain, id, url, text, code);
        // A failed frame inside the page causes loadError(), but doesn't end the load of the whole
        // page.
        if (shown && isMain)
            Q_EMIT view.loadFinished(false);
    });
}

void BrowserEvents::OnPageStays(IJSApiCefBrowser*)
{
    // Checks for a page now and for a pending load later, when the function runs, because that can
    // change in between.
    if (hasPage())
        notify(m_view, [](WebView& view) {
            // The host can have requested another page meanwhile.
            if (!view.events().isLoadPending())
                Q_EMIT view.pageStayed();
        });
}

QString BrowserEvents::OnBeforeDownload(IJSApiCefBrowser*, const Download& download)
{
    return m_view ? m_view->downloads().pathFor(download) : QString();
}

bool BrowserEvents::OnDownloadUpdated(IJSApiCefBrowser*, const Download& download)
{
    // Not from the event loop, because the engine deletes downloads that have ended.
    if (m_view)
        m_view->downloads().tell(download);
    return true;
}

void BrowserEvents::OnRenderProcessTerminated(IJSApiCefBrowser*, int status)
{
    if (!m_view)
        return;
    // Stored at once, while the failure display and the signal follow from the event loop. The
    // next OnLoadEnd() resets it to -1.
    m_view->setTerminationStatus(status);
    notify(m_view, [status](WebView& view) {
        view.showException(PageFailure::PageEnded);
        Q_EMIT view.renderProcAbnormalTerminate(status);
    });
}

// Returns true if the engine shouldn't load the address itself. The order matters: schemes for the
// system come first, then the base class, and the host is asked last. Requests that aren't for the
// main frame end before the host's link and navigation signals, so these concern whole pages.
bool BrowserEvents::OnBeforeBrowse(IJSApiCefBrowser* browser, IJSApiCefFrame* frame,
                                   IJSApiCefRequest* request, bool isUserGesture, bool isRedirect)
{
    if (!m_view)
        return false;
    const QString url = request->GetURL();
    // QUrl gives the scheme in lower case, so an address that begins with "MAILTO:" matches the
    // entry "mailto".
    if (m_view->wishes().reliableSchemes.contains(QUrl(url).scheme())) {
        QDesktopServices::openUrl(QUrl(url));
        return true;
    }
    if (KJSCefClientDefault::OnBeforeBrowse(browser, frame, request, isUserGesture, isRedirect))
        return true;
    if (isRedirect)
        notify(m_view, [url](WebView& view) { Q_EMIT view.resourceRedirect(QUrl(url)); });
    if (request->GetResourceType() != IJSApiCefRequest::MainFrame)
        return false;
    // The engine doesn't follow such a link. The host gets linkClicked() and decides what to load.
    if (interceptsLink(*request, isUserGesture, isRedirect)) {
        notify(m_view,
               [url, id = frame->GetIdentifier()](WebView& view) { Q_EMIT view.linkClicked(url, id); });
        return true;
    }
    bool isIntercepted = false;
    Q_EMIT m_view->beforeBrowser(isIntercepted, url);
    // The address is recorded only for a navigation that goes on, so an intercepted one leaves the
    // earlier address in place.
    if (!isIntercepted && m_view) {
        // A text that the host loads has the address that the host gives it.
        if (!url.startsWith("data:"))
            m_view->setNavigateUrl(url);
        if (isRedirect)
            Q_EMIT m_view->resourceRedirect(url);
    }
    return isIntercepted;
}

void BrowserEvents::OnBeforeResourceLoad(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request)
{
    if (!m_view)
        return;
    QMap<QString, QString> headers = request->GetHeaderMap();
    const QMap<QString, QString>& wanted = m_view->wishes().headers;
    // The host's headers are merged into those of the request and replace entries with the same
    // name.
    for (auto header = wanted.begin(); header != wanted.end(); ++header)
        headers[header.key()] = header.value();
    request->SetHeaderMap(headers);
    // Emitted directly and after the merge, so that a slot sees the final headers and can still
    // change the request before it goes out.
    Q_EMIT m_view->beforeResourceLoad(request);
}

void BrowserEvents::OnResourceLoadComplete(IJSApiCefBrowser*, const QString& url, bool hasCome)
{
    notify(m_view, [=](WebView& view) {
        // No status is known here, so a resource that hasn't come is reported with the general
        // code Failed.
        if (hasCome)
            Q_EMIT view.resourceResponse(QUrl(url));
        else
            Q_EMIT view.resourceLoadError(url, Failed);
    });
}

void BrowserEvents::GetResourceHandler(IJSApiCefBrowser*, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                                       IJSApiResourceHandler** handler)
{
    // Without a view, the handler stays as the caller has set it. Otherwise, noteRequest() gets
    // true only for a POST from a frame that already shows an address, so not for one that the
    // host has sent.
    if (!m_view)
        return;
    // The frame has no address if the host has sent the request.
    if (request->GetResourceType() == IJSApiCefRequest::MainFrame)
        m_view->noteRequest(request->GetMethod() == "POST" && !frame->GetURL().isEmpty());
    *handler = m_view->findResource(*request).detach();
}

void BrowserEvents::OnUncaughtException(IJSApiCefBrowser*, const QString& message, const QString& source,
                                        int line, int column)
{
    notify(m_view, [=](WebView& view) { Q_EMIT view.javascriptException({message, source, line, column}); });
}

void BrowserEvents::OnTitleChange(IJSApiCefBrowser*, const QString& title)
{
    notify(m_view, [title](WebView& view) { Q_EMIT view.titleChanged(title); });
}

void BrowserEvents::OnAddressChange(IJSApiCefBrowser*, IJSApiCefFrame*, const QString& url)
{
    // The view notes the change at once, before the host hears of it from the event loop.
    if (m_view)
        m_view->noteAddress();
    notify(m_view, [url](WebView& view) { Q_EMIT view.addressChange(url); });
}

void BrowserEvents::OnFullscreenModeChange(IJSApiCefBrowser*, bool on)
{
    notify(m_view, [on](WebView& view) { view.setFullScreen(on); });
}

void BrowserEvents::OnConsoleMessage(IJSApiCefBrowser*, const QString& message, const QString& source,
                                     int line)
{
    notify(m_view, [=](WebView& view) { Q_EMIT view.consoleMessage(message, source, line); });
}

bool BrowserEvents::OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent& event)
{
    // The host is told of every key, including the Escape that ends full screen below.
    notify(m_view, [event](WebView& view) {
        Q_EMIT view.preKeyBoardEvent(event.modifiers, event.keyCode, event.type);
    });
    // The engine ends full screen itself if the page has requested it there. For a page of another site that
    // has called the program, KxJSApiWebviewHandler sets the property.
    constexpr int EscapeCode = 27;
    // All conditions must hold: the Escape key with event type 0, a view in full screen, and the
    // property set. In other cases, the result is false and the key isn't taken from the engine.
    const bool endsFullScreen = event.keyCode == EscapeCode && event.type == 0 && m_view &&
                                m_view->isFullScreen() && m_view->property("strangerFullScreen").toBool();
    if (endsFullScreen)
        notify(m_view, [](WebView& view) { view.setFullScreen(false); });
    return endsFullScreen;
}

void BrowserEvents::OnKeyEvent(IJSApiCefBrowser*, const KeyEvent& event)
{
    notify(m_view,
           [event](WebView& view) { Q_EMIT view.keyBoardEvent(event.modifiers, event.keyCode, event.type); });
}

bool BrowserEvents::OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace& place)
{
    // The menu is shown from the event loop, when the page may be gone, so it is checked there.
    // The result is true even if no menu appears.
    notify(m_view, [place](WebView& view) {
        if (view.page())
            showContextMenu(view, *view.page(), place);
    });
    return true;
}

void BrowserEvents::onPageReady()
{
    if (m_view)
        m_view->initializeObject();
}

void BrowserEvents::onFilesDragged(const QStringList& files)
{
    notify(m_view, [files](WebView& view) { Q_EMIT view.dragEnter(files); });
}

void BrowserEvents::onMediaRequest(bool isMainFrame, qint64 frameId, const QString& origin,
                                   quint32 permissions, int requestId)
{
    // The capture copies all arguments, so the signal doesn't depend on the engine's objects after
    // this method has returned.
    notify(m_view, [=](WebView& view) {
        Q_EMIT view.requestMediaAccessPermission(isMainFrame, frameId, origin, permissions, requestId);
    });
}
