#include "web/engine/KxAbstractWebViewContainer.h"

#include "runtime/KxLoggerLite.h"
#include "web/containers/KxWebViewContainer.h"

KxAbstractWebViewContainer::KxAbstractWebViewContainer(QWidget* parent)
    : QObject(parent)
{}

KxAbstractWebViewContainer::~KxAbstractWebViewContainer() = default;

void KxAbstractWebViewContainer::OnCustomHeader(const QUrl& url, QMap<QString, QString>& headers)
{
    if (m_customHeaderHandler)
        m_customHeaderHandler(url, headers);
    else if (m_facade)
        m_facade->onCustomHeader(url, headers);
}

void KxAbstractWebViewContainer::initialWebView(const QUrl&, KxWebViewLinkClickPolicy,
                                                KxWebViewCustomHeaderPolicy, const QNetworkProxy&,
                                                const QString&, const QString&)
{}

void KxAbstractWebViewContainer::initialWebView(const QString&, KxWebViewLinkClickPolicy,
                                                KxWebViewCustomHeaderPolicy, const QNetworkProxy&,
                                                const QString&, const QString&)
{}

void KxAbstractWebViewContainer::initialWebView(const QString&, KxWebViewLinkClickPolicy,
                                                KxWebViewCustomHeaderPolicy, bool)
{}

QWidget* KxAbstractWebViewContainer::getWebView()
{
    return nullptr;
}

IKxWebView* KxAbstractWebViewContainer::getWebInterface()
{
    return nullptr;
}

void KxAbstractWebViewContainer::loadURL(const KxWebViewClickedContext&) {}

void KxAbstractWebViewContainer::loadURL(const QUrl&) {}

void KxAbstractWebViewContainer::loadEncodedURL(const QUrl&) {}

void KxAbstractWebViewContainer::loadRequest(const QUrl&, const QMap<QString, QString>&,
                                             const QList<QByteArray>&)
{}

void KxAbstractWebViewContainer::loadURLWithoutHistory(const QString&) {}

void KxAbstractWebViewContainer::refresh() {}

void KxAbstractWebViewContainer::reload(bool) {}

void KxAbstractWebViewContainer::loadString(const QString&, const QString&) {}

void KxAbstractWebViewContainer::stopLoad() {}

bool KxAbstractWebViewContainer::isLoading()
{
    return false;
}

bool KxAbstractWebViewContainer::isBrowserCreated()
{
    return false;
}

QUrl KxAbstractWebViewContainer::getMainFrameLoadedUrl()
{
    return {};
}

QUrl KxAbstractWebViewContainer::getMainFrameNavigateUrl()
{
    return {};
}

QString KxAbstractWebViewContainer::title()
{
    return {};
}

QList<QIcon> KxAbstractWebViewContainer::favicons()
{
    return {};
}

bool KxAbstractWebViewContainer::canGoBack()
{
    return false;
}

bool KxAbstractWebViewContainer::canGoForward()
{
    return false;
}

void KxAbstractWebViewContainer::goBack() {}

void KxAbstractWebViewContainer::goForward() {}

void KxAbstractWebViewContainer::setErrorPage(const QString&) {}

QString KxAbstractWebViewContainer::getCurrentErrorMessage()
{
    return {};
}

void KxAbstractWebViewContainer::setPage(QObject*) {}

void KxAbstractWebViewContainer::destroyLater() {}

void KxAbstractWebViewContainer::setJavaScriptObject(const QString&, QObject*)
{
    KxLoggerLite::writeWarning("webview", "pages of this web view can't call an object of the program's");
}

void KxAbstractWebViewContainer::executeJavaScript(const QString&) {}

bool KxAbstractWebViewContainer::addJsInjectInfo(const QString&, const QString&, const QString&, bool,
                                                 const QStringList&, const QStringList&)
{
    return false;
}

bool KxAbstractWebViewContainer::removeJsInjectInfo(const QString&)
{
    return false;
}

void KxAbstractWebViewContainer::clearAllJsInjectInfo() {}

void KxAbstractWebViewContainer::setWebViewApiIntegrity(WebContainerApiIntegrity) {}

void KxAbstractWebViewContainer::setVekExtensionInfo(const QString&, const QString&) {}

void KxAbstractWebViewContainer::setProxy(const QNetworkProxy&) {}

void KxAbstractWebViewContainer::setIgnoreSSLError(bool) {}

void KxAbstractWebViewContainer::setHttpCors(bool) {}

void KxAbstractWebViewContainer::setAccessControlAllowAllOrigin(bool) {}

void KxAbstractWebViewContainer::setEnableHttpsIntercept(bool) {}

void KxAbstractWebViewContainer::setMainResourceVerification(bool) {}

void KxAbstractWebViewContainer::setUserAgent(const QString&) {}

QString KxAbstractWebViewContainer::getUserAgent()
{
    return {};
}

void KxAbstractWebViewContainer::setCustomHeaders(const QVariantMap&) {}

void KxAbstractWebViewContainer::addReliableProtocol(const QString&) {}

void KxAbstractWebViewContainer::setReliableProtocolShowWindowMode(const QString&, int) {}

bool KxAbstractWebViewContainer::isReliableProtocol(const QString&)
{
    return false;
}

void KxAbstractWebViewContainer::watchResources() {}

void KxAbstractWebViewContainer::addCustomScheme(const KxWebViewScheme&) {}

bool KxAbstractWebViewContainer::addLocalResourceCache(
    const QList<QPair<QString, KxWebViewResourceProvider>>&)
{
    return false;
}

bool KxAbstractWebViewContainer::addLocalResourceCache(const QList<QPair<QString, QString>>&,
                                                       KxWebViewResourceProviderType)
{
    return false;
}

bool KxAbstractWebViewContainer::removeLocalResourceCache(const QList<QPair<QString, QString>>&)
{
    return false;
}

void KxAbstractWebViewContainer::clearLocalResourceCache() {}

void KxAbstractWebViewContainer::addLocalFaviconCache(const QList<QPair<QString, QString>>&) {}

void KxAbstractWebViewContainer::removeLocalFaviconCache(const QList<QPair<QString, QString>>&) {}

void KxAbstractWebViewContainer::clearLocalFaviconCache() {}

void KxAbstractWebViewContainer::setCookie(const QString&, const QNetworkCookie&, std::function<void(bool)>)
{}

void KxAbstractWebViewContainer::setCookieAfterDelete(const QString&, const QNetworkCookie&) {}

void KxAbstractWebViewContainer::deleteCookie(const QString&, const QString&, std::function<void(int)>) {}

void KxAbstractWebViewContainer::retrieveCookie(const QString&,
                                                std::function<void(const QList<QNetworkCookie>&)>)
{}

void KxAbstractWebViewContainer::clearCookie() {}

void KxAbstractWebViewContainer::setAutoAttachAuthCookies(bool) {}

void KxAbstractWebViewContainer::forbidLocalCookieDB() {}

void KxAbstractWebViewContainer::setCacheName(const QString&) {}

void KxAbstractWebViewContainer::startDownload(const QString&) {}

void KxAbstractWebViewContainer::setUpdateDownloadTaskCallback(
    std::function<void(const KxWebViewDownloadTaskInfo&)>)
{}

void KxAbstractWebViewContainer::cancelDownloadTask(const QVector<int>&) {}

void KxAbstractWebViewContainer::printToPDF(const KxWebViewPrintToPDFSettings&, const QString&,
                                            std::function<void(const QString&, bool)>)
{}

void KxAbstractWebViewContainer::printToPDF(const QString&) {}

void KxAbstractWebViewContainer::setWebViewParent(QWidget* parent)
{
    setParent(parent);
}

void KxAbstractWebViewContainer::setVisible(bool) {}

void KxAbstractWebViewContainer::setWebWidgetSize(const QSize&) {}

void KxAbstractWebViewContainer::resizeBrowser(const QSize&) {}

void KxAbstractWebViewContainer::setPopupWinPresetSize(const QSize&) {}

void KxAbstractWebViewContainer::setEnableCompensateSize(bool) {}

void KxAbstractWebViewContainer::setZoomLevel(float) {}

double KxAbstractWebViewContainer::getZoomLevel()
{
    return 0.0;
}

bool KxAbstractWebViewContainer::setWindowBackgroundColor(int, int, int)
{
    return false;
}

void KxAbstractWebViewContainer::disableScrollBar(bool) {}

void KxAbstractWebViewContainer::disableXScrollBar(bool) {}

void KxAbstractWebViewContainer::disableYScrollBar(bool) {}

void KxAbstractWebViewContainer::findText(int, const QString&, bool, bool, bool) {}

void KxAbstractWebViewContainer::stopFinding(bool) {}

void KxAbstractWebViewContainer::fullScreen(bool) {}

bool KxAbstractWebViewContainer::isFullScreen() const
{
    return false;
}

void KxAbstractWebViewContainer::interceptFullScreenModeChange(bool) {}

void KxAbstractWebViewContainer::setPopupPolicy(KxWebViewPopupPolicy) {}

void KxAbstractWebViewContainer::interceptLinkClickedOnMainFrame(bool) {}

void KxAbstractWebViewContainer::setFocusPolicy(KxWebViewFocusPolicy) {}

void KxAbstractWebViewContainer::focusInWebView(bool) {}

bool KxAbstractWebViewContainer::getIsPageKeyPressed()
{
    return false;
}

void KxAbstractWebViewContainer::sendMouseMoveEvent(int, int, int) {}

void KxAbstractWebViewContainer::handlerMouseEventForLinux(const QString&) {}

void KxAbstractWebViewContainer::enablePaint(bool) {}

void KxAbstractWebViewContainer::showExceptionClose(bool) {}

void KxAbstractWebViewContainer::enableMediaPermissions(bool) {}

void KxAbstractWebViewContainer::enableAllMediaPermissions(bool) {}

bool KxAbstractWebViewContainer::setMediaPermissions(int, bool, uint)
{
    return false;
}

void KxAbstractWebViewContainer::setEnableDrag(bool) {}

void KxAbstractWebViewContainer::addDragArea(const QRect&) {}

void KxAbstractWebViewContainer::addBlackDragArea(const QRect&) {}

void KxAbstractWebViewContainer::clearDragArea() {}

void KxAbstractWebViewContainer::clearBlackDragArea() {}

bool KxAbstractWebViewContainer::isInDragArea(const QPoint&)
{
    return false;
}

bool KxAbstractWebViewContainer::isInBlackDragArea(const QPoint&)
{
    return false;
}

bool KxAbstractWebViewContainer::isDragging()
{
    return false;
}

QPoint KxAbstractWebViewContainer::deltaDragPos()
{
    return {0, 0};
}

KxAbstractWebViewContainer* KxAbstractWebViewContainer::clone(QWidget*, const QUrl&, KxWebViewLinkClickPolicy,
                                                              KxWebViewCustomHeaderPolicy,
                                                              KxWebViewFocusPolicy, KxWebViewCefJsApiFlag)
{
    return nullptr;
}

void KxAbstractWebViewContainer::setRendererCreationTimeoutMS(int) {}

void KxAbstractWebViewContainer::setMaxRenderProcessCnt(int) {}

KxWebViewRenderProcessAbnormalTermination
KxAbstractWebViewContainer::getRenderProcessAbnormalTerminationStatus()
{
    return -1;
}

void KxAbstractWebViewContainer::enableForceQuitIntercept(bool) {}

void KxAbstractWebViewContainer::setOsrEnable(bool) {}

void KxAbstractWebViewContainer::setUseQOsrWidget(bool) {}

void KxAbstractWebViewContainer::setScreenMode(bool) {}

void KxAbstractWebViewContainer::setDontUseGdiplus(bool) {}

void KxAbstractWebViewContainer::setCreateByTempWind(bool) {}

WId KxAbstractWebViewContainer::getCefContainerHandle()
{
    return 0;
}

void KxAbstractWebViewContainer::showWebDebugger() {}

void KxAbstractWebViewContainer::closeWebDebugger() {}

void KxAbstractWebViewContainer::inspectElement(const QPoint&) {}

bool KxAbstractWebViewContainer::hasWebPageDebugger()
{
    return false;
}

void KxAbstractWebViewContainer::notify(const KxWebViewNotify&) {}

void KxAbstractWebViewContainer::setAppID(const QString&) {}

QString KxAbstractWebViewContainer::getAppID()
{
    return {};
}

void KxAbstractWebViewContainer::setBrowserGroupName(const QString&) {}

QString KxAbstractWebViewContainer::getBrowserGroupName()
{
    return {};
}

QVariantMap KxAbstractWebViewContainer::getBrowserTraceInfo()
{
    return {};
}

void KxAbstractWebViewContainer::setBrowserTraceInfo(const QString&, const QVariant&) {}

bool KxAbstractWebViewContainer::setBrowserTraceId(const QMap<QString, QString>&)
{
    return false;
}

QVariantMap KxAbstractWebViewContainer::getBrowserTraceId()
{
    return {};
}

void KxAbstractWebViewContainer::setReportRate(KxWebViewPerfReportRate) {}

#include "moc_KxAbstractWebViewContainer.cpp"
