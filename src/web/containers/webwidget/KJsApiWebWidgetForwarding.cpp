// The functions of KJsApiWebWidget that only forward to the container.

#include "web/containers/webwidget/KJsApiWebWidget.h"

#include "web/containers/KxWebViewContainer.h"

#include <QColor>

void KJsApiWebWidget::addReliableProtocol(const QString& scheme)
{
    // The container is null before create(). A call made then has no effect and isn't repeated
    // later, so call this and the functions below after create().
    if (container() && !scheme.isEmpty())
        container()->addReliableProtocol(scheme);
}

void KJsApiWebWidget::enableAccessControlAllowAllOrigin(bool allow)
{
    if (container())
        container()->setAccessControlAllowAllOrigin(allow);
}

void KJsApiWebWidget::enableAllMediaPermissions(bool on)
{
    if (container())
        container()->enableAllMediaPermissions(on);
}

void KJsApiWebWidget::enableMediaPermissions(bool on)
{
    if (container())
        container()->enableMediaPermissions(on);
}

void KJsApiWebWidget::enableForceQuitIntercept(bool on)
{
    if (container())
        container()->enableForceQuitIntercept(on);
}

void KJsApiWebWidget::enableUseCookie(bool on)
{
    if (container())
        container()->enableUseCookie(on);
}

void KJsApiWebWidget::setOsrEnable(bool on)
{
    if (container())
        container()->setOsrEnable(on);
}

void KJsApiWebWidget::setUseQOsrWidget(bool on)
{
    if (container())
        container()->setUseQOsrWidget(on);
}

bool KJsApiWebWidget::setWindowBackgroundColor(uint rgb)
{
    // Splits the number into its bytes and ignores the highest one, the alpha value. For example,
    // 0x336699 gives 51, 102 and 153. Returns false if there is no container or if the container
    // returns false.
    return container() && container()->setWindowBackgroundColor(qRed(rgb), qGreen(rgb), qBlue(rgb));
}
