#include "web/bridge/dispatch/PageQuery.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserWidgetMembers.h"
#include "web/engine/JSCoreHost.h"

// The getters and setters of KxJsapiBrowserWidget.

QString KxJsapiBrowserWidget::url() const
{
    return d->url;
}

bool KxJsapiBrowserWidget::isLoadSucceeded() const
{
    return d->isLoadSucceeded;
}

QString KxJsapiBrowserWidget::errorUrl() const
{
    return d->errorUrl;
}

void KxJsapiBrowserWidget::setErrorUrl(const QString& url)
{
    d->errorUrl = url;
}

int KxJsapiBrowserWidget::loadingTimeout() const
{
    return d->loadingTimeout;
}

void KxJsapiBrowserWidget::setLoadingTimeout(int milliseconds)
{
    d->loadingTimeout = milliseconds;
}

QString KxJsapiBrowserWidget::loadingUrl() const
{
    return d->loadingUrl;
}

void KxJsapiBrowserWidget::setLoadingUrl(const QString& url)
{
    d->loadingUrl = url;
}

QString KxJsapiBrowserWidget::cachePath() const
{
    return d->cachePath;
}

void KxJsapiBrowserWidget::setCachePath(const QString& path)
{
    d->cachePath = path;
}

QString KxJsapiBrowserWidget::cookiePath() const
{
    return d->cookiePath;
}

void KxJsapiBrowserWidget::setCookiePath(const QString& path)
{
    d->cookiePath = path;
}

QString KxJsapiBrowserWidget::lang() const
{
    return d->lang;
}

void KxJsapiBrowserWidget::setLang(const QString& language)
{
    d->lang = language;
}

int KxJsapiBrowserWidget::retryLoad() const
{
    return d->retryLoad;
}

void KxJsapiBrowserWidget::setRetryLoad(int count)
{
    d->retryLoad = count;
}

bool KxJsapiBrowserWidget::getCachePathWithNonAppName() const
{
    return d->cachePathWithNonAppName;
}

void KxJsapiBrowserWidget::setCachePathWithNonAppName(bool on)
{
    d->cachePathWithNonAppName = on;
}

int KxJsapiBrowserWidget::getBrowserId() const
{
    return d->client->browserId();
}

QWidget* KxJsapiBrowserWidget::getWebView() const
{
    return d->host;
}

KxJsapiBrowserWidget* KxJsapiBrowserWidget::GetWidget(QWidget* browserWindow)
{
    while (browserWindow && !qobject_cast<KxJsapiBrowserWidget*>(browserWindow))
        browserWindow = browserWindow->parentWidget();
    return static_cast<KxJsapiBrowserWidget*>(browserWindow);
}

void KxJsapiBrowserWidget::setPluginName(const QString& name)
{
    if (std::exchange(d->pluginName, name) != name)
        settingsChanged();
}

void KxJsapiBrowserWidget::SetRequestContext(IJSApiCefRequestContext* context)
{
    d->client->setContext(context);
    settingsChanged(context);
}

void KxJsapiBrowserWidget::setBrowserGroup(IJSApiBrowsersGroup* group, int)
{
    d->group = group;
    IJSBrowserInfo* const info = d->client->browserInfo();
    if (!info)
        return;
    info->SetBrowsersGroup(group);
    d->client->setPlugin(group ? group->GetName() : QString());
}

void KxJsapiBrowserWidget::setAccessControlAllowAllOriginSetting(bool allow)
{
    if (std::exchange(d->settings.allowsAllOrigins, allow) != allow)
        settingsChanged();
}

void KxJsapiBrowserWidget::setDrawBackgroundColor(const QString& color)
{
    bool isColor = false;
    const uint value = color.size() == 7 && color.startsWith('#') ? color.midRef(1).toUInt(&isColor, 16) : 0;
    d->settings.backgroundColor = isColor ? 0xFF000000 | value : 0;
    if (isColor && d->client->browser())
        d->client->browser()->GetHost()->SetBackgroundColor(d->settings.backgroundColor);
}

void KxJsapiBrowserWidget::addBrowserJsInfo(const QString& script)
{
    if (script.isEmpty())
        return;
    d->client->wishes().scripts << script;
    settingsChanged();
}

bool KxJsapiBrowserWidget::allowPopup() const
{
    return d->client->wishes().allowPopup;
}

void KxJsapiBrowserWidget::setAllowPopup(bool allow)
{
    d->client->wishes().allowPopup = allow;
}

bool KxJsapiBrowserWidget::enableDrag() const
{
    return d->client->rules().isDragEnabled;
}

void KxJsapiBrowserWidget::setEnableDrag(bool enable)
{
    d->client->rules().isDragEnabled = enable;
}

void KxJsapiBrowserWidget::setProtocolList(const QStringList& protocols)
{
    d->client->wishes().protocols = protocols;
}

bool KxJsapiBrowserWidget::isReliableProtocol(const QString& url) const
{
    return d->client->wishes().isProtocolListed(url);
}

bool KxJsapiBrowserWidget::addLocalResourceCache(const QString& prefix)
{
    return prefix.startsWith("qrc");
}

void KxJsapiBrowserWidget::setOnCustomHeaderHandler(
    std::function<void(const QUrl&, QMap<QString, QString>&)> handler)
{
    d->client->wishes().addHeaders = std::move(handler);
}

void KxJsapiBrowserWidget::invokeMainFrameJS(const QString& code)
{
    d->client->executeJavaScript(code);
}

void KxJsapiBrowserWidget::invokeCustomJSCode(const QString& code)
{
    d->customCode << code;
}

void KxJsapiBrowserWidget::disableScrollBar(bool disable)
{
    d->client->hideScrollBars(disable, disable);
}

void KxJsapiBrowserWidget::disableXScrollBar(bool disable)
{
    d->client->hideScrollBars(disable, d->client->rules().isYScrollBarHidden);
}

void KxJsapiBrowserWidget::disableYScrollBar(bool disable)
{
    d->client->hideScrollBars(d->client->rules().isXScrollBarHidden, disable);
}

void KxJsapiBrowserWidget::SetJSObject(QObject* object)
{
    d->jsObject = object;
}

bool KxJsapiBrowserWidget::OnJSQuery(const QString& request,
                                     const IJSApiCefMessageRouterBrowserSideHandler::Callback& callback)
{
    return corvane::answerPageQuery(d->jsObject, request, callback);
}

void KxJsapiBrowserWidget::SetUseCookie(bool use)
{
    d->signInCookies.setOn(use);
    if (d->client->context())
        d->signInCookies.attach();
}

void KxJsapiBrowserWidget::setCookie(const QString& url, const QNetworkCookie& cookie,
                                     const std::function<void(bool)>& finished)
{
    d->client->setCookie(url, cookie, finished);
}

void KxJsapiBrowserWidget::deleteCookie(const QString& url, const QString& name)
{
    d->client->deleteCookie(url, name, {});
}

QList<QIcon> KxJsapiBrowserWidget::favicons() const
{
    return d->favicons;
}

void KxJsapiBrowserWidget::setDragArea(const QRect& area)
{
    d->dragging.clearAreas();
    d->dragging.addArea(area);
}

JsBrowserFocusPolicy KxJsapiBrowserWidget::GetFocusPolicy() const
{
    return d->focusPolicy;
}

void KxJsapiBrowserWidget::SetFocusPolicy(JsBrowserFocusPolicy policy)
{
    d->focusPolicy = policy;
    d->client->rules().waitsForPage = policy == JsBrowserFocus_RefuseFirst;
}

void KxJsapiBrowserWidget::registerBrowserKey(const JSAPIKeyEvent& key)
{
    d->client->wishes().keys.push_back(key);
}
