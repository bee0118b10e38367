#include "web/engine/KCefView.h"

#include "web/engine/KCefViewPrivate.h"

KCefView::KCefView(QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<KCefViewPrivate>(this))
{
    if (parent)
        resize(parent->size());
}

KCefView::~KCefView() = default;

void KCefView::createBrowser(const QString& url)
{
    if (!d->m_client)
        d->makeClient();
    d->m_url = url;
    d->m_signInCookies.attach();
    const HRESULT result = d->m_client->createBrowser(url);
    if (result != S_OK)
        QMetaObject::invokeMethod(
            d.get(), [=] { d->OnBrowserException(result); }, Qt::QueuedConnection);
}

bool KCefView::isBrowserCreated() const
{
    return d->m_client && d->m_client->isBrowserCreated();
}

void KCefView::loadUrl(const QString& url)
{
    if (!d->m_client)
        return;
    d->m_url = url;
    d->m_client->loadUrl(url);
}

void KCefView::loadUrlWithoutHistory(const QString& url)
{
    if (!d->m_client)
        return;
    d->m_url = url;
    d->m_client->loadUrlWithoutHistory(url);
}

void KCefView::executeJavaScript(const QString& script)
{
    if (d->m_client)
        d->m_client->executeJavaScript(script);
}

QString KCefView::title() const
{
    return d->m_title;
}

QList<QIcon> KCefView::favicons() const
{
    return d->m_favicons;
}

QString KCefView::getMainUrl() const
{
    const QString url = d->m_client ? d->m_client->getMainUrl() : QString();
    return url.isEmpty() ? d->m_url : url;
}

void KCefView::setBrowserGroupName(const QString& name)
{
    d->m_browserGroupName = name;
}

void KCefView::setCacheName(const QString& name)
{
    d->m_cacheName = name;
}

void KCefView::setCreateByTempWind(bool on)
{
    d->m_isCreatedByTempWind = on;
}

void KCefView::setAccessControlAllowAllOrigin(bool allow)
{
    if (d->m_client)
        d->m_client->settings().allowsAllOrigins = allow;
}

void KCefView::setVekExtensionInfo(const QString& name, const QString& information)
{
    if (!d->m_client)
        return;
    d->m_client->settings().extensionName = name;
    d->m_client->settings().extensionInformation = information;
}

void KCefView::setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished)
{
    if (d->m_client)
        d->m_client->setCookie(url, cookie, std::move(finished));
    else if (finished)
        finished(false);
}

void KCefView::setAutoAttachAuthCookies(bool on)
{
    d->m_signInCookies.setOn(on);
}

void KCefView::resizeBrowser(const QSize& size)
{
    resize(size);
    if (d->m_client)
        d->m_client->resizeBrowser();
}

void KCefView::setWebWidgetSize(const QSize& size)
{
    resize(size);
}

bool KCefView::setWindowBackgroundColor(quint32 argb)
{
    return d->m_client && d->m_client->setWindowBackgroundColor(argb);
}

void KCefView::disableScrollBar(bool disable)
{
    d->m_isXScrollBarDisabled = disable;
    d->m_isYScrollBarDisabled = disable;
    if (d->m_client)
        d->m_client->disableScrollBar(disable);
}

void KCefView::disableXScrollBar(bool disable)
{
    d->m_isXScrollBarDisabled = disable;
    if (d->m_client)
        d->m_client->disableXScrollBar(disable);
}

void KCefView::disableYScrollBar(bool disable)
{
    d->m_isYScrollBarDisabled = disable;
    if (d->m_client)
        d->m_client->disableYScrollBar(disable);
}

void KCefView::setFocusPolicy(bool waitsForPage)
{
    if (d->m_client)
        d->m_client->settings().waitsForPage = waitsForPage;
}

void KCefView::focusInWebView(bool hasFocus)
{
    if (d->m_client)
        d->m_client->focusInWebView(hasFocus);
}

void KCefView::interceptLinkClickedOnMainFrame(bool intercept)
{
    if (d->m_client)
        d->m_client->settings().interceptsLinks = intercept;
}

void KCefView::setEnableDrag(bool on)
{
    if (d->m_client)
        d->m_client->settings().isDragEnabled = on;
}

void KCefView::enableMediaPermissions(bool on)
{
    if (d->m_client)
        d->m_client->settings().media.isOn = on;
}

void KCefView::enableAllMediaPermissions(bool on)
{
    if (d->m_client)
        d->m_client->settings().media.allowAll(on);
}

bool KCefView::setMediaPermissions(int requestId, bool allow, uint permissions)
{
    return d->m_client && d->m_client->setMediaPermissions(requestId, allow, permissions);
}

void KCefView::addDragArea(const QRect& area)
{
    d->m_dragging.addArea(area);
}

void KCefView::addBlackDragArea(const QRect& area)
{
    d->m_dragging.addHole(area);
}

void KCefView::clearDragArea()
{
    d->m_dragging.clearAreas();
}

void KCefView::clearBlackDragArea()
{
    d->m_dragging.clearHoles();
}

QVariantMap KCefView::getBrowserTraceInfo() const
{
    return d->m_client ? d->m_client->getBrowserTraceInfo() : QVariantMap();
}

void KCefView::setBrowserTraceInfo(const QString& key, const QVariant& value)
{
    if (d->m_client)
        d->m_client->setBrowserTraceInfo(key, value);
}

#include "moc_KCefView.cpp"
