// The functions of KCefViewWidget that only forward to the page or the window.

#include "web/containers/KCefViewWidget.h"

#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"
#include "web/containers/KCefViewWidgetPrivate.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/IKxWebView.h"
#include "web/engine/KCefViewShadowWidget.h"

QString KCefViewWidget::getMainUrl() const
{
    return parameters().url;
}

QString KCefViewWidget::getViewID() const
{
    return parameters().viewId;
}

QString KCefViewWidget::title() const
{
    return container() ? container()->title() : QString();
}

QList<QIcon> KCefViewWidget::favicons() const
{
    return container() ? container()->favicons() : QList<QIcon>();
}

QWidget* KCefViewWidget::getWebView() const
{
    return container() ? container()->getWebView() : nullptr;
}

QWidget* KCefViewWidget::getOsrWidget() const
{
    // Without both parameters the web interface isn't even asked. The interface itself can be
    // null, hence the second check.
    const bool isWanted = container() && parameters().osrEnable && parameters().useQOsrWidget;
    IKxWebView* const view = isWanted ? container()->getWebInterface() : nullptr;
    return view ? view->getOsrWidget() : nullptr;
}

void KCefViewWidget::setTranslucent(int on)
{
    // createView() passes its parameter through here too, so a value such as -1 leaves the
    // attribute as it was.
    if (on == 0 || on == 1)
        setAttribute(Qt::WA_TranslucentBackground, on);
}

void KCefViewWidget::setResizeable(bool resizeable)
{
    // The pointer is null before init() and for views without a frameless shadow. The value isn't
    // kept for later in that case.
    if (d->framelessShadow)
        d->framelessShadow->setResizeable(resizeable);
}

void KCefViewWidget::setRoundFillColor(const QColor& color)
{
    // Also null if framelessShadow was set together with shadowWidget, because createShadow() then
    // makes only the frameless one.
    if (d->shadowWidget)
        d->shadowWidget->updateFillColor(color);
}

bool KCefViewWidget::setWindowBackgroundColor(int red, int green, int blue)
{
    // The result is false before init(), when there is no container to colour.
    return container() && container()->setWindowBackgroundColor(red, green, blue);
}

void KCefViewWidget::resizeBrowser(const QSize& size) const
{
    if (container())
        container()->resizeBrowser(size);
}

void KCefViewWidget::handlerMouseEventForLinux(const QString& event)
{
    if (container())
        container()->handlerMouseEventForLinux(event);
}

void KCefViewWidget::setMediaPermissionState(KCefViewMediaPermissionState state)
{
    // Stored first, so that a call before init() isn't lost: createView() applies it. An init()
    // with a whole KWebviewParams replaces it, though.
    parameters().mediaPermissionState = state;
    applyMediaPermissionState();
}

void KCefViewWidget::applyMediaPermissionState()
{
    if (!container())
        return;
    // Off and Ask use the same switch with opposite values, while All has a function of its own.
    // Unknown values leave the container as it is.
    switch (parameters().mediaPermissionState) {
    case KCefViewMedia_Off:
        return container()->enableMediaPermissions(false);
    case KCefViewMedia_All:
        return container()->enableAllMediaPermissions(true);
    case KCefViewMedia_Ask:
        return container()->enableMediaPermissions(true);
    default:
        return;
    }
}

bool KCefViewWidget::useCookie() const
{
    return parameters().useCookie;
}

void KCefViewWidget::setBrowserTraceInfo(KCefViewStartTrace kind, qint64 time)
{
    // The time becomes a QVariant and goes through the overload below, under "c_action_ts" for an
    // action and "c_pd" for a download.
    setBrowserTraceInfo(kind == KCefViewTrace_Action ? "c_action_ts" : "c_pd", time);
}

void KCefViewWidget::setBrowserTraceInfo(const QString& key, const QVariant& value)
{
    // Values that are set before there is a container are dropped, not kept for later.
    if (container())
        container()->setBrowserTraceInfo(key, value);
}

QVariantMap KCefViewWidget::getBrowserTraceInfo() const
{
    return container() ? container()->getBrowserTraceInfo() : QVariantMap();
}

#include "moc_KCefViewWidget.cpp"
