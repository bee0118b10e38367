#include "web/engine/KCompatibleWebView.h"

#include "web/engine/KCefView.h"

KCompatibleWebView::KCompatibleWebView(QWidget* parent)
    : KxAbstractWebViewContainer(parent)
    , m_view(new KCefView(parent))
{
    m_view->setProperty("qtspyName", "KCefView");
    using Container = KxAbstractWebViewContainer;
    connect(m_view, &KCefView::browserCreated, this, &Container::sigBrowserCreated);
    connect(m_view, &KCefView::loadFinished, this, &Container::loadFinished);
    connect(m_view, &KCefView::loadError, this, &Container::sigLoadError);
    connect(m_view, &KCefView::pageStayed, this, &Container::pageStayed);
    connect(m_view, &KCefView::preKeyBoardEvent, this, &Container::preKeyBoardEvent);
    connect(m_view, &KCefView::keyBoardEvent, this, &Container::keyBoardEvent);
    connect(m_view, &KCefView::renderProcessTerminated, this,
            [this] { Q_EMIT renderProcAbnormalTerminate(0); });
    connect(m_view, &KCefView::titleChanged, this, &Container::titleChanged);
    connect(m_view, &KCefView::faviconChanged, this, &Container::faviconChange);
    connect(m_view, &KCefView::dragEnter, this, &Container::dragEnter);
    connect(m_view, &KCefView::onRequestMediaAccessPermission, this,
            &Container::requestMediaAccessPermission);
    connect(m_view, &KCefView::chromeWidgetWinMessage, this, &Container::chromeWidgetWinMessage);
    connect(m_view, &KCefView::windowDestroying, this, &Container::windowDestroying);
    connect(m_view, &KCefView::browserException, this, &Container::browserException);
}

void KCompatibleWebView::initialWebView(const QString& url, KxWebViewLinkClickPolicy,
                                        KxWebViewCustomHeaderPolicy, const QNetworkProxy&, const QString&,
                                        const QString&)
{
    if (m_view)
        m_view->createBrowser(url);
}

QWidget* KCompatibleWebView::getWebView()
{
    return m_view;
}

void KCompatibleWebView::loadURL(const QUrl& url)
{
    if (m_view)
        m_view->loadUrl(url.toString());
}

void KCompatibleWebView::loadURLWithoutHistory(const QString& url)
{
    if (m_view)
        m_view->loadUrlWithoutHistory(url);
}

bool KCompatibleWebView::isBrowserCreated()
{
    return m_view && m_view->isBrowserCreated();
}

QUrl KCompatibleWebView::getMainFrameNavigateUrl()
{
    return m_view ? QUrl(m_view->getMainUrl()) : QUrl();
}

QUrl KCompatibleWebView::getMainFrameScriptUrl()
{
    return m_view ? m_view->getMainScriptUrl() : QUrl();
}

QString KCompatibleWebView::title()
{
    return m_view ? m_view->title() : QString();
}

QList<QIcon> KCompatibleWebView::favicons()
{
    return m_view ? m_view->favicons() : QList<QIcon>();
}

bool KCompatibleWebView::setWindowBackgroundColor(int red, int green, int blue)
{
    return m_view && m_view->setWindowBackgroundColor(qRgb(red, green, blue));
}

bool KCompatibleWebView::setMediaPermissions(int id, bool allow, uint permissions)
{
    return m_view && m_view->setMediaPermissions(id, allow, permissions);
}

void KCompatibleWebView::setFocusPolicy(KxWebViewFocusPolicy policy)
{
    if (m_view)
        m_view->setFocusPolicy(policy != KxWebViewFocus_Take);
}

QVariantMap KCompatibleWebView::getBrowserTraceInfo()
{
    return m_view ? m_view->getBrowserTraceInfo() : QVariantMap();
}

void KCompatibleWebView::setCookie(const QString& url, const QNetworkCookie& cookie,
                                   std::function<void(bool)> finished)
{
    if (m_view)
        m_view->setCookie(url, cookie, std::move(finished));
}

void KCompatibleWebView::setBrowserTraceInfo(const QString& key, const QVariant& value)
{
    if (m_view)
        m_view->setBrowserTraceInfo(key, value);
}

void KCompatibleWebView::executeJavaScript(const QString& script)
{
    if (m_view)
        m_view->executeJavaScript(script);
}

void KCompatibleWebView::setAccessControlAllowAllOrigin(bool allow)
{
    if (m_view)
        m_view->setAccessControlAllowAllOrigin(allow);
}

void KCompatibleWebView::setVekExtensionInfo(const QString& name, const QString& information)
{
    if (m_view)
        m_view->setVekExtensionInfo(name, information);
}

void KCompatibleWebView::setAutoAttachAuthCookies(bool on)
{
    if (m_view)
        m_view->setAutoAttachAuthCookies(on);
}

void KCompatibleWebView::setCacheName(const QString& name)
{
    if (m_view)
        m_view->setCacheName(name);
}

void KCompatibleWebView::setBrowserGroupName(const QString& name)
{
    if (m_view)
        m_view->setBrowserGroupName(name);
}

void KCompatibleWebView::setCreateByTempWind(bool on)
{
    if (m_view)
        m_view->setCreateByTempWind(on);
}

void KCompatibleWebView::setWebWidgetSize(const QSize& size)
{
    if (m_view)
        m_view->setWebWidgetSize(size);
}

void KCompatibleWebView::resizeBrowser(const QSize& size)
{
    if (m_view)
        m_view->resizeBrowser(size);
}

void KCompatibleWebView::disableScrollBar(bool disable)
{
    if (m_view)
        m_view->disableScrollBar(disable);
}

void KCompatibleWebView::disableXScrollBar(bool disable)
{
    if (m_view)
        m_view->disableXScrollBar(disable);
}

void KCompatibleWebView::disableYScrollBar(bool disable)
{
    if (m_view)
        m_view->disableYScrollBar(disable);
}

void KCompatibleWebView::interceptLinkClickedOnMainFrame(bool intercept)
{
    if (m_view)
        m_view->interceptLinkClickedOnMainFrame(intercept);
}

void KCompatibleWebView::focusInWebView(bool hasFocus)
{
    if (m_view)
        m_view->focusInWebView(hasFocus);
}

void KCompatibleWebView::enableMediaPermissions(bool on)
{
    if (m_view)
        m_view->enableMediaPermissions(on);
}

void KCompatibleWebView::enableAllMediaPermissions(bool on)
{
    if (m_view)
        m_view->enableAllMediaPermissions(on);
}

void KCompatibleWebView::setEnableDrag(bool on)
{
    if (m_view)
        m_view->setEnableDrag(on);
}

void KCompatibleWebView::addDragArea(const QRect& area)
{
    if (m_view)
        m_view->addDragArea(area);
}

void KCompatibleWebView::addBlackDragArea(const QRect& area)
{
    if (m_view)
        m_view->addBlackDragArea(area);
}

void KCompatibleWebView::clearDragArea()
{
    if (m_view)
        m_view->clearDragArea();
}

void KCompatibleWebView::clearBlackDragArea()
{
    if (m_view)
        m_view->clearBlackDragArea();
}

#include "moc_KCompatibleWebView.cpp"
