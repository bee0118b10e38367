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
    d->m_url = url;
    d->m_hasNoBrowser = false;
    d->m_signInCookies.attach();
    const HRESULT result = d->m_client->createBrowser(url);
    if (result != S_OK)
        QMetaObject::invokeMethod(
            d.get(), [=] { d->OnBrowserException(result); }, Qt::QueuedConnection);
}

bool KCefView::isBrowserCreated() const
{
    return d->m_client->browser();
}

void KCefView::loadUrl(const QString& url)
{
    if (d->m_hasNoBrowser)
        return;
    d->m_url = url;
    d->m_client->loadUrl(url);
}

void KCefView::loadUrlWithoutHistory(const QString& url)
{
    if (d->m_hasNoBrowser)
        return;
    d->m_url = url;
    d->m_client->loadUrlWithoutHistory(url);
}

void KCefView::executeJavaScript(const QString& script)
{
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
    const QString url = d->m_client->getMainUrl();
    return url.isEmpty() ? d->m_url : url;
}

void KCefView::clearHistory()
{
    if (IJSApiCefBrowser* const browser = d->m_client->browser())
        browser->ClearHistory();
}

QUrl KCefView::getMainScriptUrl() const
{
    IJSApiCefFrame* const frame = d->m_client->mainFrame();
    return frame ? QUrl(frame->GetScriptURL()) : QUrl();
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
    d->m_client->settings().allowsAllOrigins = allow;
}

void KCefView::setVekExtensionInfo(const QString& name, const QString& information)
{
    d->m_client->settings().extensionName = name;
    d->m_client->settings().extensionInformation = information;
}

void KCefView::setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished)
{
    d->m_client->setCookie(url, cookie, std::move(finished));
}

void KCefView::setAutoAttachAuthCookies(bool on)
{
    d->m_signInCookies.setOn(on);
    if (d->m_client->context())
        d->m_signInCookies.attach();
}

void KCefView::resizeBrowser(const QSize& size)
{
    resize(size);
    d->m_client->fitBrowser();
}

void KCefView::setWebWidgetSize(const QSize& size)
{
    resize(size);
}

bool KCefView::setWindowBackgroundColor(quint32 argb)
{
    d->m_client->settings().backgroundColor = argb;
    IJSApiCefBrowser* const browser = d->m_client->browser();
    return browser && browser->GetHost()->SetBackgroundColor(argb);
}

void KCefView::disableScrollBar(bool disable)
{
    d->m_client->hideScrollBars(disable, disable);
}

void KCefView::disableXScrollBar(bool disable)
{
    d->m_client->hideScrollBars(disable, d->m_client->rules().isYScrollBarHidden);
}

void KCefView::disableYScrollBar(bool disable)
{
    d->m_client->hideScrollBars(d->m_client->rules().isXScrollBarHidden, disable);
}

void KCefView::setFocusPolicy(bool waitsForPage)
{
    d->m_client->rules().waitsForPage = waitsForPage;
}

void KCefView::focusInWebView(bool hasFocus)
{
    if (IJSApiCefBrowser* const browser = d->m_client->browser())
        browser->GetHost()->SetFocus(hasFocus);
}

void KCefView::interceptLinkClickedOnMainFrame(bool intercept)
{
    d->m_client->rules().interceptsLinks = intercept;
}

void KCefView::setEnableDrag(bool on)
{
    d->m_client->rules().isDragEnabled = on;
}

void KCefView::enableMediaPermissions(bool on)
{
    d->m_client->rules().media.isOn = on;
}

void KCefView::enableAllMediaPermissions(bool on)
{
    d->m_client->rules().media.allowAll(on);
}

bool KCefView::setMediaPermissions(int requestId, bool allow, uint permissions)
{
    return d->m_client->setMediaPermissions(requestId, allow, permissions);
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
    return d->m_client->getBrowserTraceInfo();
}

void KCefView::setBrowserTraceInfo(const QString& key, const QVariant& value)
{
    d->m_client->setBrowserTraceInfo(key, value);
}

#include "moc_KCefView.cpp"
