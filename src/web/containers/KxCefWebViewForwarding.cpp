/*
 * Hands calls unchanged to the object that view() yields: the arguments go on as they came, and a
 * result is returned as it is. Nothing is checked or stored on the way, so view() must yield an
 * object whenever one of these methods runs, and a false or empty result is that object's own
 * answer. view() is asked anew for each call, so no reference is kept between calls.
 * KxWebViewContainer reaches these methods through getPrivate() once makeImplementation() has
 * chosen this engine.
 */
#include "web/containers/KxCefWebViewContainer.h"
#include "web/engine/IKxWebView.h"

// What the web-view library does as it is asked.

void KxCefWebViewContainer::loadRequest(const QUrl& url, const QMap<QString, QString>& headers,
                                        const QList<QByteArray>& body)
{
    // The arguments refer to the caller's objects, which may be temporaries, so whatever is needed
    // after this call returns has to be copied behind view().
    view().loadRequest(url, headers, body);
}

void KxCefWebViewContainer::loadString(const QString& html, const QString& url)
{
    view().loadString(html, url);
}

// KxWebViewContainer::reload() informs its profile of the load before it calls this, so a caller
// that comes straight through getPrivate() skips that step.
void KxCefWebViewContainer::reload(bool ignoresCache)
{
    view().reload(ignoresCache);
}

void KxCefWebViewContainer::stopLoad()
{
    view().stopLoad();
}

bool KxCefWebViewContainer::isLoading()
{
    return view().isLoading();
}

// KxWebViewContainer::enableUseCookie() depends on this answer: true attaches the sign-in cookies
// at once, false leaves them to onBrowserCreated().
bool KxCefWebViewContainer::isBrowserCreated()
{
    return view().isBrowserCreated();
}

QUrl KxCefWebViewContainer::getMainFrameLoadedUrl()
{
    return view().getMainFrameLoadedUrl();
}

QUrl KxCefWebViewContainer::getMainFrameNavigateUrl()
{
    return view().getMainFrameNavigateUrl();
}

QString KxCefWebViewContainer::title()
{
    return view().title();
}

QList<QIcon> KxCefWebViewContainer::favicons()
{
    return view().favicons();
}

bool KxCefWebViewContainer::canGoBack()
{
    return view().canGoBack();
}

bool KxCefWebViewContainer::canGoForward()
{
    return view().canGoForward();
}

void KxCefWebViewContainer::goBack()
{
    view().goBack();
}

void KxCefWebViewContainer::goForward()
{
    view().goForward();
}

QString KxCefWebViewContainer::getCurrentErrorMessage()
{
    return view().getCurrentErrorMessage();
}

void KxCefWebViewContainer::destroyLater()
{
    view().destroyLater();
}

void KxCefWebViewContainer::executeJavaScript(const QString& script)
{
    view().executeJavaScript(script);
}

// The name is the key that removeJsInjectInfo() takes later. The last two lists have the same
// type, so the compiler doesn't notice if a caller swaps them: allowed comes first, refused
// second.
bool KxCefWebViewContainer::addJsInjectInfo(const QString& name, const QString& script, const QString& url,
                                            bool isMainFrameOnly, const QStringList& allowed,
                                            const QStringList& refused)
{
    return view().addJsInjectInfo(name, script, url, isMainFrameOnly, allowed, refused);
}

bool KxCefWebViewContainer::removeJsInjectInfo(const QString& name)
{
    return view().removeJsInjectInfo(name);
}

void KxCefWebViewContainer::clearAllJsInjectInfo()
{
    view().clearAllJsInjectInfo();
}

void KxCefWebViewContainer::setIgnoreSSLError(bool ignore)
{
    view().setIgnoreSSLError(ignore);
}

void KxCefWebViewContainer::setAccessControlAllowAllOrigin(bool allow)
{
    view().setAccessControlAllowAllOrigin(allow);
}

void KxCefWebViewContainer::setCustomHeaders(const QVariantMap& headers)
{
    view().setCustomHeaders(headers);
}

void KxCefWebViewContainer::addReliableProtocol(const QString& scheme)
{
    view().addReliableProtocol(scheme);
}

bool KxCefWebViewContainer::isReliableProtocol(const QString& scheme)
{
    return view().isReliableProtocol(scheme);
}

// KxWebViewContainer::connectNotify() calls this for each connection to resourceResponse() or
// resourceLoadError(), so three receivers mean three calls, possibly before there is a browser.
// Repeated calls must therefore do no harm.
void KxCefWebViewContainer::watchResources()
{
    view().watchResources();
}

void KxCefWebViewContainer::addCustomScheme(const KxWebViewScheme& scheme)
{
    view().addCustomScheme(scheme);
}

// The second type in the pair selects the overload: functions come here, while strings go to the
// next one, where a single type applies to the whole list.
bool KxCefWebViewContainer::addLocalResourceCache(
    const QList<QPair<QString, KxWebViewResourceProvider>>& providers)
{
    return view().addLocalResourceCache(providers);
}

bool KxCefWebViewContainer::addLocalResourceCache(const QList<QPair<QString, QString>>& paths,
                                                  KxWebViewResourceProviderType type)
{
    return view().addLocalResourceCache(paths, type);
}

// Takes the same list type as the overload for paths, so a caller can hand back the list it added.
// Content with a provider function needs a new list made from its URLs.
bool KxCefWebViewContainer::removeLocalResourceCache(const QList<QPair<QString, QString>>& paths)
{
    return view().removeLocalResourceCache(paths);
}

void KxCefWebViewContainer::clearLocalResourceCache()
{
    view().clearLocalResourceCache();
}

void KxCefWebViewContainer::addLocalFaviconCache(const QList<QPair<QString, QString>>& paths)
{
    view().addLocalFaviconCache(paths);
}

void KxCefWebViewContainer::removeLocalFaviconCache(const QList<QPair<QString, QString>>& paths)
{
    view().removeLocalFaviconCache(paths);
}

void KxCefWebViewContainer::clearLocalFaviconCache()
{
    view().clearLocalFaviconCache();
}

void KxCefWebViewContainer::setCookie(const QString& url, const QNetworkCookie& cookie,
                                      std::function<void(bool)> finished)
{
    // KxWebViewContainer passes {} as the callback for its expired and development cookies.
    // Calling an empty std::function throws std::bad_function_call, so the callback must be tested
    // before it is used.
    view().setCookie(url, cookie, std::move(finished));
}

void KxCefWebViewContainer::deleteCookie(const QString& url, const QString& name,
                                         std::function<void(int)> finished)
{
    view().deleteCookie(url, name, std::move(finished));
}

void KxCefWebViewContainer::retrieveCookie(const QString& url,
                                           std::function<void(const QList<QNetworkCookie>&)> finished)
{
    // The cookies arrive through the callback, perhaps after this method has returned, so whatever
    // the callback refers to must still exist when it runs.
    view().retrieveCookie(url, std::move(finished));
}

void KxCefWebViewContainer::clearCookie()
{
    view().clearCookie();
}

void KxCefWebViewContainer::setAutoAttachAuthCookies(bool on)
{
    view().setAutoAttachAuthCookies(on);
}

void KxCefWebViewContainer::forbidLocalCookieDB()
{
    view().forbidLocalCookieDB();
}

void KxCefWebViewContainer::startDownload(const QString& url)
{
    view().startDownload(url);
}

void KxCefWebViewContainer::setUpdateDownloadTaskCallback(
    std::function<void(const KxWebViewDownloadTaskInfo&)> updated)
{
    view().setUpdateDownloadTaskCallback(std::move(updated));
}

void KxCefWebViewContainer::cancelDownloadTask(const QVector<int>& ids)
{
    view().cancelDownloadTask(ids);
}

void KxCefWebViewContainer::printToPDF(const KxWebViewPrintToPDFSettings& settings, const QString& path,
                                       std::function<void(const QString&, bool)> finished)
{
    // This overload can tell the caller how the printing ended; the shorter one has no callback
    // and returns nothing.
    view().printToPDF(settings, path, std::move(finished));
}

void KxCefWebViewContainer::printToPDF(const QString& path)
{
    view().printToPDF(path);
}

void KxCefWebViewContainer::setZoomLevel(float level)
{
    view().setZoomLevel(level);
}

// The level goes in as a float but comes out as a double, so 1.1 can come back as 1.10000002.
// Compare with a tolerance.
double KxCefWebViewContainer::getZoomLevel()
{
    return view().getZoomLevel();
}

bool KxCefWebViewContainer::setWindowBackgroundColor(int red, int green, int blue)
{
    return view().setWindowBackgroundColor(red, green, blue);
}

void KxCefWebViewContainer::disableScrollBar(bool disable)
{
    view().disableScrollBar(disable);
}

void KxCefWebViewContainer::disableXScrollBar(bool disable)
{
    view().disableXScrollBar(disable);
}

void KxCefWebViewContainer::disableYScrollBar(bool disable)
{
    view().disableYScrollBar(disable);
}

// Nothing here makes IDs unique, so a caller that runs several searches must choose different ones
// to tell their results apart.
void KxCefWebViewContainer::findText(int id, const QString& text, bool forward, bool matchCase, bool findNext)
{
    view().findText(id, text, forward, matchCase, findNext);
}

void KxCefWebViewContainer::stopFinding(bool clearSelection)
{
    view().stopFinding(clearSelection);
}

void KxCefWebViewContainer::fullScreen(bool on)
{
    view().fullScreen(on);
}

bool KxCefWebViewContainer::isFullScreen() const
{
    return view().isFullScreen();
}

void KxCefWebViewContainer::interceptFullScreenModeChange(bool intercept)
{
    view().interceptFullScreenModeChange(intercept);
}

void KxCefWebViewContainer::setPopupPolicy(KxWebViewPopupPolicy policy)
{
    view().setPopupPolicy(policy);
}

void KxCefWebViewContainer::setPopupWinPresetSize(const QSize& size)
{
    view().setPopupWinPresetSize(size);
}

void KxCefWebViewContainer::interceptLinkClickedOnMainFrame(bool intercept)
{
    view().interceptLinkClickedOnMainFrame(intercept);
}

void KxCefWebViewContainer::setFocusPolicy(KxWebViewFocusPolicy policy)
{
    view().setFocusPolicy(policy);
}

void KxCefWebViewContainer::focusInWebView(bool hasFocus)
{
    view().focusInWebView(hasFocus);
}

void KxCefWebViewContainer::sendMouseMoveEvent(int x, int y, int modifiers)
{
    view().sendMouseMoveEvent(x, y, modifiers);
}

void KxCefWebViewContainer::enablePaint(bool on)
{
    view().enablePaint(on);
}

void KxCefWebViewContainer::enableMediaPermissions(bool on)
{
    view().enableMediaPermissions(on);
}

void KxCefWebViewContainer::enableAllMediaPermissions(bool on)
{
    view().enableAllMediaPermissions(on);
}

// The ID has to be the requestId that came with requestMediaAccessPermission(). After
// enableAllMediaPermissions(true) there is nothing to answer, because requests are granted without
// asking.
bool KxCefWebViewContainer::setMediaPermissions(int id, bool allow, uint permissions)
{
    return view().setMediaPermissions(id, allow, permissions);
}

void KxCefWebViewContainer::setEnableDrag(bool on)
{
    view().setEnableDrag(on);
}

void KxCefWebViewContainer::addDragArea(const QRect& area)
{
    view().addDragArea(area);
}

void KxCefWebViewContainer::addBlackDragArea(const QRect& area)
{
    view().addBlackDragArea(area);
}

// Concerns the areas from addDragArea(). The exclusions from addBlackDragArea() have their own
// call, clearBlackDragArea().
void KxCefWebViewContainer::clearDragArea()
{
    view().clearDragArea();
}

void KxCefWebViewContainer::clearBlackDragArea()
{
    view().clearBlackDragArea();
}

bool KxCefWebViewContainer::isInDragArea(const QPoint& position)
{
    return view().isInDragArea(position);
}

bool KxCefWebViewContainer::isDragging()
{
    return view().isDragging();
}

QPoint KxCefWebViewContainer::deltaDragPos()
{
    return view().deltaDragPos();
}

KxWebViewRenderProcessAbnormalTermination KxCefWebViewContainer::getRenderProcessAbnormalTerminationStatus()
{
    return view().getRenderProcessAbnormalTerminationStatus();
}

WId KxCefWebViewContainer::getCefContainerHandle()
{
    return view().getCefContainerHandle();
}

void KxCefWebViewContainer::showWebDebugger()
{
    view().showWebDebugger();
}

void KxCefWebViewContainer::closeWebDebugger()
{
    view().closeWebDebugger();
}

void KxCefWebViewContainer::inspectElement(const QPoint& position)
{
    view().inspectElement(position);
}

bool KxCefWebViewContainer::hasWebPageDebugger()
{
    return view().hasWebPageDebugger();
}

QVariantMap KxCefWebViewContainer::getBrowserTraceInfo()
{
    return view().getBrowserTraceInfo();
}

// The overload of KxWebViewContainer that takes a KxWebViewStartTrace uses the keys c_action_ts
// and c_pd, so other callers shouldn't use these keys for something else.
void KxCefWebViewContainer::setBrowserTraceInfo(const QString& key, const QVariant& value)
{
    view().setBrowserTraceInfo(key, value);
}

void KxCefWebViewContainer::showExceptionClose(bool show)
{
    view().showExceptionClose(show);
}
