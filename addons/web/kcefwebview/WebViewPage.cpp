/*
 * Applies the host's calls to the current page, and copes with there being none. Loads and scripts
 * to execute go to m_events whether or not a browser exists. Commands such as reload() and
 * goBack() do nothing without a browser, while settings such as the zoom level and injected
 * scripts are stored first and then applied to what is there. Searching and printing give their
 * results later through signals of the page. Full screen is shared between the host's fullScreen()
 * and the page's setFullScreen(), which work on the same flags.
 */
#include "WebView.h"

#include "web/engine/JSCoreHost.h"
#include "web/engine/JavaScriptText.h"
#include "webengine/Page.h"
#include "webengine/View.h"

#include <QCoreApplication>
#include <QMouseEvent>
#include <QPageLayout>
#include <QTimer>
#include <QWebEngineDownloadItem>
#include <QWebEngineFindTextResult>
#include <QWebEngineScriptCollection>
#include <QWebEngineSettings>

// The functions of WebView that are about its page.

using webengine::Page;

namespace {

// Marks the host's scripts in the page's collection, which can hold others: "menu" becomes
// "host:menu".
constexpr char ScriptPrefix[] = "host:";

// Returns the patterns as lines of a user script's header comment.
QString patternLines(const char* key, const QStringList& patterns)
{
    QString lines;
    for (const QString& pattern : patterns)
        lines += QStringLiteral("// @%1 %2\n").arg(QLatin1String(key), pattern.simplified());
    return lines;
}

QPageLayout layoutOf(const KxWebViewPrintToPDFSettings& settings)
{
    // The settings give the page size in micrometres: 210000 by 297000 becomes 210 by 297
    // millimetres.
    constexpr double MicrometresInMillimetre = 1000;
    // Stays in use unless both sides are positive, so a width without a height still gives A4.
    QPageSize size(QPageSize::A4);
    if (settings.pageWidth > 0 && settings.pageHeight > 0)
        size = QPageSize(QSizeF(settings.pageWidth, settings.pageHeight) / MicrometresInMillimetre,
                         QPageSize::Millimeter);
    // The margins are in points although the size is in millimetres. Landscape turns the sheet, so
    // the size is given as for portrait.
    return QPageLayout(size, settings.isLandscape ? QPageLayout::Landscape : QPageLayout::Portrait,
                       settings.margins, QPageLayout::Point);
}

} // namespace

void WebView::load(const QString& url, std::function<void(IJSApiCefFrame&)> start)
{
    // Set before the load starts, so that getMainFrameNavigateUrl() already gives the new address
    // while the load is waiting or running.
    m_navigateUrl = url;
    // An error page stays up while there is no browser that could show something in its place.
    if (browser())
        hideException();
    // The function is handed over to m_events, which supplies the frame. It must own all that it
    // uses, because it can run after the caller has returned.
    m_events->load(std::move(start));
}

void WebView::loadUrl(const QString& url)
{
    m_navigateUrl = url;
    if (browser())
        hideException();
    m_events->loadUrl(url);
}

void WebView::loadUrlWithoutHistory(const QString& url)
{
    // Replacing needs a page whose process hasn't ended abnormally, and no load that is still
    // waiting. The test of page() also guards the use of browser() in the next statement.
    const bool canReplace = page() && m_terminationStatus < 0 && !m_events->isLoadPending();
    // If the frame refuses the replacement, the address is loaded normally, so the caller gets the
    // page but the history can grow.
    if (!canReplace || !browser()->GetMainFrame()->ReplaceURL(url))
        loadUrl(url);
}

void WebView::loadRequest(const QUrl& url, const QMap<QString, QString>& headers,
                          const QList<QByteArray>& body)
{
    // Captures copies, as load() requires. The parts of the body are joined without a separator:
    // "a=1" and "&b=2" are sent as "a=1&b=2".
    load(url.toString(), [=](IJSApiCefFrame& frame) { frame.LoadRequest(url, headers, body.join()); });
}

void WebView::loadString(const QString& html, const QString& url)
{
    load(url, [=](IJSApiCefFrame& frame) { frame.LoadString(html, url); });
}

void WebView::reload(bool ignoresCache)
{
    if (browser())
        browser()->Reload(ignoresCache);
}

void WebView::stopLoad()
{
    if (browser())
        browser()->StopLoad();
}

bool WebView::isLoading()
{
    // A load that still waits for a browser counts as not loading.
    return browser() && browser()->IsLoading();
}

QUrl WebView::getMainFrameLoadedUrl()
{
    // After a failed load the engine can be at an address of its own with the scheme chrome-error.
    // The host then gets the address that it asked for.
    const QUrl url = page() ? page()->address() : QUrl();
    return url.isEmpty() || url.scheme() == "chrome-error" ? getMainFrameNavigateUrl() : url;
}

QUrl WebView::getMainFrameScriptUrl()
{
    // Has no fallback, unlike getMainFrameLoadedUrl(): without a page the result is an empty
    // address.
    return page() ? page()->url() : QUrl();
}

QString WebView::title()
{
    return page() ? page()->shownTitle() : QString();
}

QList<QIcon> WebView::favicons()
{
    return m_favicon.isNull() ? QList<QIcon>() : QList<QIcon>{m_favicon};
}

bool WebView::canGoBack()
{
    return browser() && browser()->CanGoBack();
}

bool WebView::canGoForward()
{
    return browser() && browser()->CanGoForward();
}

void WebView::goBack()
{
    if (browser())
        browser()->GoBack();
}

void WebView::goForward()
{
    if (browser())
        browser()->GoForward();
}

void WebView::executeJavaScript(const QString& script)
{
    m_events->executeJavaScript(script);
}

bool WebView::addJsInjectInfo(const QString& name, const QString& script, const QString& url,
                              bool isMainFrameOnly, const QStringList& allowed, const QStringList& refused)
{
    // The name is the key for replacing and removing the script, so a script without one is
    // refused.
    if (name.isEmpty())
        return false;
    // The page's collection accepts several scripts with the same name, so without this the old
    // script would run beside the new one.
    removeJsInjectInfo(name);
    QString source = script;
    // The engine reads this header to choose the pages for the script. Without patterns there is
    // no header, and the script isn't limited to certain addresses.
    if (!allowed.isEmpty() || !refused.isEmpty())
        source = "// ==UserScript==\n" + patternLines("include", allowed) + patternLines("exclude", refused) +
                 "// ==/UserScript==\n" + source;
    // Names the script in the developer tools. The line break before it ends a comment that the
    // script may finish with, and simplified() keeps the name on one line.
    if (!url.isEmpty())
        source += "\n//# sourceURL=" + url.simplified();
    QWebEngineScript injected;
    injected.setSourceCode(source);
    injected.setName(ScriptPrefix + name);
    // Runs before the page's own scripts. A script added to a page that is already loaded
    // therefore takes effect from the next document.
    injected.setInjectionPoint(QWebEngineScript::DocumentCreation);
    // Shares global variables with the page's scripts, so each side can see what the other
    // defines.
    injected.setWorldId(QWebEngineScript::MainWorld);
    injected.setRunsOnSubFrames(!isMainFrameOnly);
    // Stored even without a page. removeJsInjectInfo() also needs this copy to find the script in
    // the page.
    m_injectedScripts[name] = injected;
    if (page())
        page()->scripts().insert(injected);
    return true;
}

bool WebView::removeJsInjectInfo(const QString& name)
{
    if (!m_injectedScripts.contains(name))
        return false;
    // The collection removes a script that equals the given one, so the stored copy must stay
    // exactly as it was inserted.
    const QWebEngineScript injected = m_injectedScripts.take(name);
    if (page())
        page()->scripts().remove(injected);
    return true;
}

void WebView::clearAllJsInjectInfo()
{
    // keys() returns a separate list, which allows removeJsInjectInfo() to change the map during
    // the loop.
    for (const QString& name : m_injectedScripts.keys())
        removeJsInjectInfo(name);
}

void WebView::setAccessControlAllowAllOrigin(bool allow)
{
    m_allowsAllOrigins = allow;
    if (page())
        page()->setReadsServers(allow);
}

void WebView::setCustomHeaders(const QVariantMap& headers)
{
    // The new headers replace the old ones instead of joining them, so an empty map removes them
    // all.
    m_wishes.headers.clear();
    for (auto header = headers.begin(); header != headers.end(); ++header)
        m_wishes.headers[header.key()] = header.value().toString();
}

void WebView::addReliableProtocol(const QString& scheme)
{
    if (!scheme.isEmpty())
        m_wishes.reliableSchemes << scheme.section(':', 0, 0).toLower();
}

bool WebView::isReliableProtocol(const QString& scheme)
{
    return m_wishes.reliableSchemes.contains(scheme.section(':', 0, 0).toLower());
}

void WebView::watchResources()
{
    m_watchesResources = true;
    if (browser())
        browser()->GetHost()->WatchResources();
}

kbase::xo_comptr<IJSApiResourceHandler> WebView::findResource(IJSApiCefRequest& request) const
{
    // The first match wins: custom schemes, then icons if a favicon is requested, then the general
    // resources. A favicon without an entry in m_icons can thus still come from m_resources.
    auto found = m_schemes.find(request);
    if (!found && request.GetResourceType() == IJSApiCefRequest::Favicon)
        found = m_icons.find(request);
    return found ? found : m_resources.find(request);
}

bool WebView::addLocalResourceCache(const QList<QPair<QString, KxWebViewResourceProvider>>& providers)
{
    return m_resources.add(providers);
}

bool WebView::addLocalResourceCache(const QList<QPair<QString, QString>>& paths,
                                    KxWebViewResourceProviderType type)
{
    return m_resources.add(paths, type);
}

bool WebView::removeLocalResourceCache(const QList<QPair<QString, QString>>& paths)
{
    return m_resources.remove(paths);
}

void WebView::addLocalFaviconCache(const QList<QPair<QString, QString>>& paths)
{
    m_icons.add(paths, KxWebViewProvider_File);
}

void WebView::removeLocalFaviconCache(const QList<QPair<QString, QString>>& paths)
{
    m_icons.remove(paths);
}

void WebView::startDownload(const QString& url)
{
    if (browser())
        browser()->GetHost()->StartDownload(url);
}

void WebView::setUpdateDownloadTaskCallback(Downloads::TaskCallback updated)
{
    m_downloads.setTaskCallback(std::move(updated));
}

void WebView::cancelDownloadTask(const QVector<int>& ids)
{
    // Ids without a download item are skipped, so the list may contain outdated ones.
    for (const int id : ids) {
        if (QWebEngineDownloadItem* item = m_downloads.item(id))
            item->cancel();
    }
}

void WebView::printToPDF(const KxWebViewPrintToPDFSettings& settings, const QString& path,
                         std::function<void(const QString&, bool)> finished)
{
    // Without a page the host hears of the failure at once, before this function returns.
    // Otherwise the answer comes later.
    if (!page()) {
        if (finished)
            finished(path, false);
        return;
    }
    if (finished) {
        // Each print gets an object of its own as the receiver. Deleting it ends the connection,
        // so the answer is given once, and as a child of the view it goes away with the view.
        auto waiting = new QObject(this);
        connect(page(), &QWebEnginePage::pdfPrintingFinished, waiting,
                [=](const QString& printed, bool isFine) {
                    // All prints of the page share this signal. With a.pdf and b.pdf under way,
                    // the receiver for b.pdf must ignore the end of a.pdf.
                    if (printed != path)
                        return;
                    // Deleted later because its own connection is running now, and the captured
                    // values are still needed for the call below.
                    waiting->deleteLater();
                    finished(path, isFine);
                });
    }
    // Holds copies of the path and layout, because the timer below can run it after the caller's
    // arguments are gone. The page is that timer's context, so nothing is printed if the page is
    // deleted first.
    const auto print = [page = page(), path, layout = layoutOf(settings)] { page->printToPdf(path, layout); };
    constexpr auto backgrounds = QWebEngineSettings::PrintElementBackgrounds;
    // If the setting already matches, there is no change to wait for and printing starts at once.
    if (page()->settings()->testAttribute(backgrounds) == settings.printsBackgrounds)
        return print();
    // Stays changed after printing. The next call compares it with its own wish again.
    page()->settings()->setAttribute(backgrounds, settings.printsBackgrounds);
    // The engine takes over changed settings when control returns to the event loop.
    QTimer::singleShot(1, page(), print);
}

void WebView::setZoomLevel(float level)
{
    m_zoomLevel = double(level);
    if (browser())
        browser()->GetHost()->SetZoomLevel(m_zoomLevel);
}

double WebView::getZoomLevel()
{
    return browser() ? browser()->GetHost()->GetZoomLevel() : m_zoomLevel;
}

bool WebView::setWindowBackgroundColor(int red, int green, int blue)
{
    // Stored before the browser is asked, so the colour is kept without one, and that case counts
    // as success.
    m_background = qRgb(red, green, blue);
    return !browser() || browser()->GetHost()->SetBackgroundColor(m_background);
}

void WebView::disableScrollBar(bool disable)
{
    m_events->hideScrollBars(disable, disable);
}

void WebView::disableXScrollBar(bool disable)
{
    // hideScrollBars() takes both directions at once, so the current state of the other one must
    // be passed along to keep it.
    m_events->hideScrollBars(disable, m_events->rules().isYScrollBarHidden);
}

void WebView::disableYScrollBar(bool disable)
{
    m_events->hideScrollBars(m_events->rules().isXScrollBarHidden, disable);
}

void WebView::findText(int id, const QString& text, bool forward, bool matchCase, bool findNext)
{
    if (!page())
        return;
    QWebEnginePage::FindFlags flags;
    flags.setFlag(QWebEnginePage::FindBackward, !forward);
    flags.setFlag(QWebEnginePage::FindCaseSensitively, matchCase);
    // Drops the connection of the previous search. Otherwise one result would be reported for the
    // old id as well as the new one.
    disconnect(page(), &QWebEnginePage::findTextFinished, this, nullptr);
    // The engine would continue the last search for the same text.
    if (!findNext)
        page()->findText(QString());
    // The lambda carries the id, because the engine's result doesn't contain it. The rectangle is
    // left empty, so hosts get the counts but no position.
    connect(page(), &QWebEnginePage::findTextFinished, this, [=](const QWebEngineFindTextResult& result) {
        Q_EMIT findResultUpdated(id, result.numberOfMatches(), QRect(), result.activeMatch(), true);
    });
    page()->findText(text, flags);
}

void WebView::stopFinding(bool clearSelection)
{
    if (!page())
        return;
    // Searching for an empty text ends the search and removes its highlights.
    page()->findText(QString());
    if (clearSelection)
        page()->triggerAction(QWebEnginePage::Unselect);
}

void WebView::fullScreen(bool on)
{
    m_isFullScreen = on;
    // Leaving full screen also drops the note that the window was full screen before, while
    // entering leaves the note as it is.
    m_isWindowKept = m_isWindowKept && on;
    setProperty("strangerFullScreen", false);
    QWidget* top = window();
    // Changes just the full screen bit, so a maximized window is still maximized after leaving.
    top->setWindowState(on ? top->windowState() | Qt::WindowFullScreen
                           : top->windowState() & ~Qt::WindowFullScreen);
}

// Called when the page requests full screen. A host that intercepts the request changes the window itself.
void WebView::setFullScreen(bool on)
{
    // Decided on the first request alone, because on a repeated one the window may be full screen
    // due to the page itself. From a normal window the flag is false, and the window follows the
    // page in and out. If the window was already full screen, the flag is true, and the window
    // stays so when the page leaves.
    if (on && !m_hasPageFullScreen)
        m_isWindowKept = !m_wishes.interceptsFullScreen && window()->isFullScreen();
    m_hasPageFullScreen = on;
    if (m_wishes.interceptsFullScreen)
        m_isFullScreen = on;
    else if (!m_isWindowKept)
        fullScreen(on);
    // Must come after the branch above, which needs the flag to leave a kept window alone when the
    // page ends its full screen.
    if (!on)
        m_isWindowKept = false;
    // Emitted last, so that a host that calls isFullScreen() in response finds the flags updated.
    Q_EMIT fullScreenModeChange(on);
}

void WebView::setFocusPolicy(KxWebViewFocusPolicy policy)
{
    m_events->rules().waitsForPage = policy == KxWebViewFocus_Leave;
}

void WebView::focusInWebView(bool hasFocus)
{
    if (browser())
        browser()->GetHost()->SetFocus(hasFocus);
}

QWidget* WebView::getOsrWidget()
{
    const QWidget* const view = corvane::GetBrowserHandle(browser());
    // The view passes its focus to the inner widget that receives the input, so that widget is the
    // target for mouse events too.
    return view ? view->focusProxy() : nullptr;
}

void WebView::sendMouseMoveEvent(int x, int y, int modifiers)
{
    // Posted events belong to Qt's queue, which deletes them, so the event must be created with
    // new. No button is set, which makes it a plain hover, and without a drawing widget the move
    // is dropped.
    if (QWidget* drawing = getOsrWidget())
        QCoreApplication::postEvent(drawing, new QMouseEvent(QEvent::MouseMove, QPoint(x, y), Qt::NoButton,
                                                             Qt::NoButton, Qt::KeyboardModifiers(modifiers)));
}

KxWebViewRenderProcessAbnormalTermination WebView::getRenderProcessAbnormalTerminationStatus()
{
    return m_terminationStatus;
}

void WebView::showWebDebugger()
{
    if (browser())
        browser()->GetHost()->ShowDevTools();
}

void WebView::closeWebDebugger()
{
    if (browser())
        browser()->GetHost()->CloseDevTools();
}

void WebView::inspectElement(const QPoint&)
{
    showWebDebugger();
    // The engine inspects the element of its last context menu.
    if (page())
        page()->triggerAction(QWebEnginePage::InspectElement);
}

bool WebView::hasWebPageDebugger()
{
    return browser() && browser()->GetHost()->HasDevTools();
}
