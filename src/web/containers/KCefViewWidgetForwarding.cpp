// What a view's page and window are asked for. Before there is a page, nothing happens.

#include "web/containers/KCefViewWidget.h"

#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"
#include "web/containers/KCefViewWidgetPrivate.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/KCefViewShadowWidget.h"

QString KCefViewWidget::getMainUrl() const
{
    return d->parameters.url;
}

QString KCefViewWidget::getViewID() const
{
    return d->parameters.viewId;
}

QString KCefViewWidget::title() const
{
    return d->container ? d->container->title() : QString();
}

QList<QIcon> KCefViewWidget::favicons() const
{
    return d->container ? d->container->favicons() : QList<QIcon>();
}

void KCefViewWidget::executeJavaScript(const QString& script)
{
    if (d->container)
        d->container->executeJavaScript(script);
}

QWidget* KCefViewWidget::getWebView() const
{
    return d->container ? d->container->getWebView() : nullptr;
}

void KCefViewWidget::setTranslucent(int on)
{
    if (on == 0 || on == 1)
        setAttribute(Qt::WA_TranslucentBackground, on);
}

void KCefViewWidget::setResizeable(bool resizeable)
{
    if (d->framelessShadow)
        d->framelessShadow->setResizeable(resizeable);
}

void KCefViewWidget::setRoundFillColor(const QColor& color)
{
    if (d->shadowWidget)
        d->shadowWidget->updateFillColor(color);
}

bool KCefViewWidget::setWindowBackgroundColor(int red, int green, int blue)
{
    return d->container && d->container->setWindowBackgroundColor(red, green, blue);
}

void KCefViewWidget::setDisableScrollBar(bool disable)
{
    if (d->container)
        d->container->disableScrollBar(disable);
}

void KCefViewWidget::setDisableXScrollBar(bool disable)
{
    if (d->container)
        d->container->disableXScrollBar(disable);
}

void KCefViewWidget::setDisableYScrollBar(bool disable)
{
    if (d->container)
        d->container->disableYScrollBar(disable);
}

void KCefViewWidget::resizeBrowser(const QSize& size) const
{
    if (d->container)
        d->container->resizeBrowser(size);
}

void KCefViewWidget::enablePaint(bool on)
{
    if (d->container)
        d->container->enablePaint(on);
}

void KCefViewWidget::takeFocus()
{
    if (d->container)
        d->container->focusInWebView(true);
}

void KCefViewWidget::handlerMouseEventForLinux(const QString& event)
{
    if (d->container)
        d->container->handlerMouseEventForLinux(event);
}

void KCefViewWidget::enableInterceptLinkClickedOnMainFrame(bool intercept)
{
    if (d->container)
        d->container->interceptLinkClickedOnMainFrame(intercept);
}

void KCefViewWidget::enableDragEnter(bool on)
{
    if (d->container)
        d->container->setEnableDrag(on);
}

void KCefViewWidget::addDragArea(const QRect& area)
{
    if (d->container)
        d->container->addDragArea(area);
}

void KCefViewWidget::clearDragArea()
{
    if (d->container)
        d->container->clearDragArea();
}

void KCefViewWidget::addBlackDragArea(const QRect& area)
{
    if (d->container)
        d->container->addBlackDragArea(area);
}

void KCefViewWidget::clearBlackDragArea()
{
    if (d->container)
        d->container->clearBlackDragArea();
}

void KCefViewWidget::setMediaPermissionState(KCefViewMediaPermissionState state)
{
    d->parameters.mediaPermissionState = state;
    applyMediaPermissionState();
}

void KCefViewWidget::applyMediaPermissionState()
{
    if (!d->container)
        return;
    switch (d->parameters.mediaPermissionState) {
    case KCefViewMedia_Off:
        return d->container->enableMediaPermissions(false);
    case KCefViewMedia_All:
        return d->container->enableAllMediaPermissions(true);
    case KCefViewMedia_Ask:
        return d->container->enableMediaPermissions(true);
    default:
        return;
    }
}

bool KCefViewWidget::setMediaPermissions(int id, bool allow, uint permissions)
{
    return d->container && d->container->setMediaPermissions(id, allow, permissions);
}

void KCefViewWidget::setCookie(const QString& url, const QNetworkCookie& cookie,
                               std::function<void(bool)> finished)
{
    if (d->container)
        d->container->setCookie(url, cookie, std::move(finished));
}

bool KCefViewWidget::useCookie() const
{
    return d->parameters.useCookie;
}

void KCefViewWidget::setBrowserTraceInfo(KCefViewStartTrace kind, qint64 time)
{
    setBrowserTraceInfo(kind == KCefViewTrace_Action ? "c_action_ts" : "c_pd", time);
}

void KCefViewWidget::setBrowserTraceInfo(const QString& key, const QVariant& value)
{
    if (d->container)
        d->container->setBrowserTraceInfo(key, value);
}

QVariantMap KCefViewWidget::getBrowserTraceInfo() const
{
    return d->container ? d->container->getBrowserTraceInfo() : QVariantMap();
}

#include "moc_KCefViewWidget.cpp"
