#include "web/containers/KxWebViewContainer.h"
#include "web/engine/KxAbstractWebViewContainer.h"

// The functions of KxWebViewContainer that only forward to KxAbstractWebViewContainer.

KxWebViewImplementationType KxWebViewContainer::getImplementationType()
{
    return getPrivate()->getImplementationType();
}

KxWebViewCefCoreType KxWebViewContainer::getCefCoreType()
{
    return getPrivate()->getCefCoreType();
}

QWidget* KxWebViewContainer::getWebView()
{
    return getPrivate()->getWebView();
}

IKxWebView* KxWebViewContainer::getWebInterface()
{
    return getPrivate()->getWebInterface();
}

void KxWebViewContainer::loadRequest(const QUrl& url, const QMap<QString, QString>& headers,
                                     const QList<QByteArray>& body)
{
    getPrivate()->loadRequest(url, headers, body);
}

void KxWebViewContainer::refresh()
{
    getPrivate()->refresh();
}

void KxWebViewContainer::loadString(const QString& html, const QString& url)
{
    getPrivate()->loadString(html, url);
}

void KxWebViewContainer::stopLoad()
{
    getPrivate()->stopLoad();
}

bool KxWebViewContainer::isLoading()
{
    return getPrivate()->isLoading();
}

bool KxWebViewContainer::isBrowserCreated()
{
    return getPrivate()->isBrowserCreated();
}

QUrl KxWebViewContainer::getMainFrameScriptUrl()
{
    return getPrivate()->getMainFrameScriptUrl();
}

QUrl KxWebViewContainer::getMainFrameLoadedUrl()
{
    return getPrivate()->getMainFrameLoadedUrl();
}

QUrl KxWebViewContainer::getMainFrameNavigateUrl()
{
    return getPrivate()->getMainFrameNavigateUrl();
}

QString KxWebViewContainer::title()
{
    return getPrivate()->title();
}

QList<QIcon> KxWebViewContainer::favicons()
{
    return getPrivate()->favicons();
}

bool KxWebViewContainer::canGoBack()
{
    return getPrivate()->canGoBack();
}

bool KxWebViewContainer::canGoForward()
{
    return getPrivate()->canGoForward();
}

void KxWebViewContainer::goBack()
{
    getPrivate()->goBack();
}

void KxWebViewContainer::goForward()
{
    getPrivate()->goForward();
}

void KxWebViewContainer::setErrorPage(const QString& url)
{
    getPrivate()->setErrorPage(url);
}

QString KxWebViewContainer::getCurrentErrorMessage()
{
    return getPrivate()->getCurrentErrorMessage();
}

void KxWebViewContainer::setPage(QObject* page)
{
    getPrivate()->setPage(page);
}

void KxWebViewContainer::destroyLater()
{
    getPrivate()->destroyLater();
}

void KxWebViewContainer::setJavaScriptObject(const QString& name, QObject* object)
{
    getPrivate()->setJavaScriptObject(name, object);
}

void KxWebViewContainer::executeJavaScript(const QString& script)
{
    getPrivate()->executeJavaScript(script);
}

bool KxWebViewContainer::addJsInjectInfo(const QString& name, const QString& script, const QString& url,
                                         bool isMainFrameOnly, const QStringList& allowed,
                                         const QStringList& refused)
{
    return getPrivate()->addJsInjectInfo(name, script, url, isMainFrameOnly, allowed, refused);
}

bool KxWebViewContainer::removeJsInjectInfo(const QString& name)
{
    return getPrivate()->removeJsInjectInfo(name);
}

void KxWebViewContainer::clearAllJsInjectInfo()
{
    getPrivate()->clearAllJsInjectInfo();
}

void KxWebViewContainer::setWebViewApiIntegrity(WebContainerApiIntegrity integrity)
{
    getPrivate()->setWebViewApiIntegrity(integrity);
}

void KxWebViewContainer::setProxy(const QNetworkProxy& proxy)
{
    getPrivate()->setProxy(proxy);
}

void KxWebViewContainer::setIgnoreSSLError(bool ignore)
{
    getPrivate()->setIgnoreSSLError(ignore);
}

void KxWebViewContainer::setHttpCors(bool on)
{
    getPrivate()->setHttpCors(on);
}

void KxWebViewContainer::setAccessControlAllowAllOrigin(bool allow)
{
    getPrivate()->setAccessControlAllowAllOrigin(allow);
}

void KxWebViewContainer::setEnableHttpsIntercept(bool on)
{
    getPrivate()->setEnableHttpsIntercept(on);
}

void KxWebViewContainer::setMainResourceVerification(bool on)
{
    getPrivate()->setMainResourceVerification(on);
}

void KxWebViewContainer::setUserAgent(const QString& userAgent)
{
    getPrivate()->setUserAgent(userAgent);
}

QString KxWebViewContainer::getUserAgent()
{
    return getPrivate()->getUserAgent();
}

void KxWebViewContainer::setCustomHeaders(const QVariantMap& headers)
{
    getPrivate()->setCustomHeaders(headers);
}

void KxWebViewContainer::addReliableProtocol(const QString& scheme)
{
    getPrivate()->addReliableProtocol(scheme);
}

void KxWebViewContainer::setReliableProtocolShowWindowMode(const QString& scheme, int mode)
{
    getPrivate()->setReliableProtocolShowWindowMode(scheme, mode);
}

bool KxWebViewContainer::isReliableProtocol(const QString& scheme)
{
    return getPrivate()->isReliableProtocol(scheme);
}

void KxWebViewContainer::addCustomScheme(const KxWebViewScheme& scheme)
{
    getPrivate()->addCustomScheme(scheme);
}

bool KxWebViewContainer::addLocalResourceCache(
    const QList<QPair<QString, KxWebViewResourceProvider>>& providers)
{
    return getPrivate()->addLocalResourceCache(providers);
}

bool KxWebViewContainer::addLocalResourceCache(const QList<QPair<QString, QString>>& paths,
                                               KxWebViewResourceProviderType type)
{
    return getPrivate()->addLocalResourceCache(paths, type);
}

bool KxWebViewContainer::removeLocalResourceCache(const QList<QPair<QString, QString>>& paths)
{
    return getPrivate()->removeLocalResourceCache(paths);
}

void KxWebViewContainer::clearLocalResourceCache()
{
    getPrivate()->clearLocalResourceCache();
}

void KxWebViewContainer::addLocalFaviconCache(const QList<QPair<QString, QString>>& paths)
{
    getPrivate()->addLocalFaviconCache(paths);
}

void KxWebViewContainer::removeLocalFaviconCache(const QList<QPair<QString, QString>>& paths)
{
    getPrivate()->removeLocalFaviconCache(paths);
}

void KxWebViewContainer::clearLocalFaviconCache()
{
    getPrivate()->clearLocalFaviconCache();
}

void KxWebViewContainer::setCookie(const QString& url, const QNetworkCookie& cookie,
                                   std::function<void(bool)> finished)
{
    getPrivate()->setCookie(url, cookie, std::move(finished));
}

void KxWebViewContainer::setCookieAfterDelete(const QString& url, const QNetworkCookie& cookie)
{
    getPrivate()->setCookieAfterDelete(url, cookie);
}

void KxWebViewContainer::deleteCookie(const QString& url, const QString& name,
                                      std::function<void(int)> finished)
{
    getPrivate()->deleteCookie(url, name, std::move(finished));
}

void KxWebViewContainer::retrieveCookie(const QString& url,
                                        std::function<void(const QList<QNetworkCookie>&)> finished)
{
    getPrivate()->retrieveCookie(url, std::move(finished));
}

void KxWebViewContainer::clearCookie()
{
    getPrivate()->clearCookie();
}

void KxWebViewContainer::setAutoAttachAuthCookies(bool on)
{
    getPrivate()->setAutoAttachAuthCookies(on);
}

void KxWebViewContainer::forbidLocalCookieDB()
{
    getPrivate()->forbidLocalCookieDB();
}

void KxWebViewContainer::startDownload(const QString& url)
{
    getPrivate()->startDownload(url);
}

void KxWebViewContainer::printToPDF(const KxWebViewPrintToPDFSettings& settings, const QString& path,
                                    std::function<void(const QString&, bool)> finished)
{
    getPrivate()->printToPDF(settings, path, std::move(finished));
}

void KxWebViewContainer::printToPDF(const QString& path)
{
    getPrivate()->printToPDF(path);
}

void KxWebViewContainer::setVisible(bool visible)
{
    getPrivate()->setVisible(visible);
}

void KxWebViewContainer::setWebWidgetSize(const QSize& size)
{
    getPrivate()->setWebWidgetSize(size);
}

void KxWebViewContainer::resizeBrowser(const QSize& size)
{
    getPrivate()->resizeBrowser(size);
}

void KxWebViewContainer::setPopupWinPresetSize(const QSize& size)
{
    getPrivate()->setPopupWinPresetSize(size);
}

void KxWebViewContainer::setEnableCompensateSize(bool on)
{
    getPrivate()->setEnableCompensateSize(on);
}

void KxWebViewContainer::setZoomLevel(float level)
{
    getPrivate()->setZoomLevel(level);
}

double KxWebViewContainer::getZoomLevel()
{
    return getPrivate()->getZoomLevel();
}

bool KxWebViewContainer::setWindowBackgroundColor(int red, int green, int blue)
{
    return getPrivate()->setWindowBackgroundColor(red, green, blue);
}

void KxWebViewContainer::disableScrollBar(bool disable)
{
    getPrivate()->disableScrollBar(disable);
}

void KxWebViewContainer::disableXScrollBar(bool disable)
{
    getPrivate()->disableXScrollBar(disable);
}

void KxWebViewContainer::disableYScrollBar(bool disable)
{
    getPrivate()->disableYScrollBar(disable);
}

void KxWebViewContainer::findText(int id, const QString& text, bool forward, bool matchCase, bool findNext)
{
    getPrivate()->findText(id, text, forward, matchCase, findNext);
}

void KxWebViewContainer::stopFinding(bool clearSelection)
{
    getPrivate()->stopFinding(clearSelection);
}

void KxWebViewContainer::fullScreen(bool on)
{
    getPrivate()->fullScreen(on);
}

bool KxWebViewContainer::isFullScreen() const
{
    return getPrivate()->isFullScreen();
}

void KxWebViewContainer::interceptFullScreenModeChange(bool intercept)
{
    getPrivate()->interceptFullScreenModeChange(intercept);
}

void KxWebViewContainer::setPopupPolicy(KxWebViewPopupPolicy policy)
{
    getPrivate()->setPopupPolicy(policy);
}

void KxWebViewContainer::interceptLinkClickedOnMainFrame(bool intercept)
{
    getPrivate()->interceptLinkClickedOnMainFrame(intercept);
}

void KxWebViewContainer::setFocusPolicy(KxWebViewFocusPolicy policy)
{
    getPrivate()->setFocusPolicy(policy);
}

void KxWebViewContainer::focusInWebView(bool hasFocus)
{
    getPrivate()->focusInWebView(hasFocus);
}

bool KxWebViewContainer::getIsPageKeyPressed()
{
    return getPrivate()->getIsPageKeyPressed();
}

void KxWebViewContainer::sendMouseMoveEvent(int x, int y, int modifiers)
{
    getPrivate()->sendMouseMoveEvent(x, y, modifiers);
}

void KxWebViewContainer::handlerMouseEventForLinux(const QString& event)
{
    getPrivate()->handlerMouseEventForLinux(event);
}

void KxWebViewContainer::enablePaint(bool on)
{
    getPrivate()->enablePaint(on);
}

void KxWebViewContainer::showExceptionClose(bool show)
{
    getPrivate()->showExceptionClose(show);
}

void KxWebViewContainer::enableMediaPermissions(bool on)
{
    getPrivate()->enableMediaPermissions(on);
}

void KxWebViewContainer::enableAllMediaPermissions(bool on)
{
    getPrivate()->enableAllMediaPermissions(on);
}

bool KxWebViewContainer::setMediaPermissions(int id, bool allow, uint permissions)
{
    return getPrivate()->setMediaPermissions(id, allow, permissions);
}

void KxWebViewContainer::setEnableDrag(bool on)
{
    getPrivate()->setEnableDrag(on);
}

void KxWebViewContainer::addDragArea(const QRect& area)
{
    getPrivate()->addDragArea(area);
}

void KxWebViewContainer::addBlackDragArea(const QRect& area)
{
    getPrivate()->addBlackDragArea(area);
}

void KxWebViewContainer::clearDragArea()
{
    getPrivate()->clearDragArea();
}

void KxWebViewContainer::clearBlackDragArea()
{
    getPrivate()->clearBlackDragArea();
}

bool KxWebViewContainer::isInDragArea(const QPoint& position)
{
    return getPrivate()->isInDragArea(position);
}

void KxWebViewContainer::setRendererCreationTimeoutMS(int milliseconds)
{
    getPrivate()->setRendererCreationTimeoutMS(milliseconds);
}

void KxWebViewContainer::setMaxRenderProcessCnt(int count)
{
    getPrivate()->setMaxRenderProcessCnt(count);
}

KxWebViewRenderProcessAbnormalTermination KxWebViewContainer::getRenderProcessAbnormalTerminationStatus()
{
    return getPrivate()->getRenderProcessAbnormalTerminationStatus();
}

void KxWebViewContainer::enableForceQuitIntercept(bool on)
{
    getPrivate()->enableForceQuitIntercept(on);
}

void KxWebViewContainer::setOsrEnable(bool on)
{
    getPrivate()->setOsrEnable(on);
}

void KxWebViewContainer::setUseQOsrWidget(bool on)
{
    getPrivate()->setUseQOsrWidget(on);
}

void KxWebViewContainer::setScreenMode(bool on)
{
    getPrivate()->setScreenMode(on);
}

void KxWebViewContainer::setDontUseGdiplus(bool on)
{
    getPrivate()->setDontUseGdiplus(on);
}

void KxWebViewContainer::setCreateByTempWind(bool on)
{
    getPrivate()->setCreateByTempWind(on);
}

WId KxWebViewContainer::getCefContainerHandle()
{
    return getPrivate()->getCefContainerHandle();
}

void KxWebViewContainer::showWebDebugger()
{
    getPrivate()->showWebDebugger();
}

void KxWebViewContainer::closeWebDebugger()
{
    getPrivate()->closeWebDebugger();
}

void KxWebViewContainer::inspectElement(const QPoint& position)
{
    getPrivate()->inspectElement(position);
}

bool KxWebViewContainer::hasWebPageDebugger()
{
    return getPrivate()->hasWebPageDebugger();
}

void KxWebViewContainer::notify(const KxWebViewNotify& message)
{
    getPrivate()->notify(message);
}

void KxWebViewContainer::setAppID(const QString& appId)
{
    getPrivate()->setAppID(appId);
}

QString KxWebViewContainer::getAppID()
{
    return getPrivate()->getAppID();
}

void KxWebViewContainer::setBrowserGroupName(const QString& name)
{
    getPrivate()->setBrowserGroupName(name);
}

QVariantMap KxWebViewContainer::getBrowserTraceInfo()
{
    return getPrivate()->getBrowserTraceInfo();
}

void KxWebViewContainer::setBrowserTraceInfo(const QString& key, const QVariant& value)
{
    getPrivate()->setBrowserTraceInfo(key, value);
}

bool KxWebViewContainer::setBrowserTraceId(const QMap<QString, QString>& ids)
{
    return getPrivate()->setBrowserTraceId(ids);
}

QVariantMap KxWebViewContainer::getBrowserTraceId()
{
    return getPrivate()->getBrowserTraceId();
}

void KxWebViewContainer::setReportRate(KxWebViewPerfReportRate rate)
{
    getPrivate()->setReportRate(rate);
}
