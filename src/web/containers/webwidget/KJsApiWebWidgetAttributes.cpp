// The functions of KJsApiWebWidget that read its attributes, with their default values.

#include "web/containers/webwidget/KJsApiWebWidgetPrivate.h"

#include "web/containers/KxWebViewContainer.h"

// Copies attributes into parameters() on each create(attributes). Attributes that aren't copied
// here, such as the browser group or the close button of the failure page, are read from the maps
// by the functions that need them.
void KJsApiWebWidget::useAttributes()
{
    KWebviewParams& values = parameters();
    values.hasFocus = getHasFocus();
    values.enablePaint = getEnablePaint();
    values.usePageReady = getUsePageReady();
    values.loadTimeoutInterval = getLoadTimeoutInterval();
    values.escQuit = getEnableEscQuit();
    values.enableDrag = getEnableDragEnter();
    // On a later call, this and the next two values change only parameters(). To change a
    // container that exists, use the enable functions, such as enableUseCookie().
    values.accessControlAllowAllOrigin = getAccessControlAllowAllOrigin();
    values.useCookie = getUseCookie();
    values.enableForceQuitIntercept = getEnableForceQuitIntercept();
    values.vekExtensionAuthId = getVekExtensionAuthId();
    values.vekExtensionModuleId = getVekExtensionModuleId();
    values.waitingSizeType = int(getLoadingPageSizeType());
    values.waitingBgType = getLoadingPageBackgroundType();
    values.waitingText = getLoadingPageWaitingText();
    values.waitingWidth = getLoadingPageCircleWidth();
    values.waitingHeight = getLoadingPageCircleHeight();
    values.delayShowLoadingAni = getLoadingPageDelayShowLoadingAni();
    // A page with an empty size would change its layout when it is shown.
    const QSize size = getDefaultGeometry().size();
    // isEmpty() is true if either side is 0 or less. A width of 800 without a height gives 800 x
    // 0, which becomes QSize(), an invalid size of -1 x -1 that can be told from a real one.
    values.webWidgetSize = size.isEmpty() ? QSize() : size;
}

QRect KJsApiWebWidget::getDefaultGeometry() const
{
    // Without "geo" the map is empty and all four values are 0. A single missing value is also 0.
    const QVariantMap values = d->windowAttributes.value("geo").toMap();
    return {values.value("x").toInt(), values.value("y").toInt(), values.value("width").toInt(),
            values.value("height").toInt()};
}

bool KJsApiWebWidget::getAllowResize() const
{
    // A missing key gives an invalid QVariant, which toBool() turns into false. The getters below
    // that name no default follow the same rule and return false, 0 or an empty string.
    return d->windowAttributes.value("allowResize").toBool();
}

bool KJsApiWebWidget::getEnableAutoHide() const
{
    // On unless the attributes turn it off, unlike the other switches here.
    return d->windowAttributes.value("autoHide", true).toBool();
}

bool KJsApiWebWidget::getEnableEscQuit() const
{
    return d->windowAttributes.value("escQuit").toBool();
}

QString KJsApiWebWidget::getBrowserGroup() const
{
    // initBrowser() reads this while it sets up the container, so a value from a later create()
    // doesn't change a browser that exists. The same holds for the cache name.
    return d->browserAttributes.value("browserGroup").toString();
}

QString KJsApiWebWidget::getCacheName() const
{
    return d->browserAttributes.value("cacheName").toString();
}

bool KJsApiWebWidget::getAccessControlAllowAllOrigin() const
{
    return d->browserAttributes.value("accessControlAllowAllOrigin").toBool();
}

bool KJsApiWebWidget::getUseCookie() const
{
    return d->browserAttributes.value("useCookie").toBool();
}

bool KJsApiWebWidget::getEnableDragEnter() const
{
    return d->browserAttributes.value("enableDragEnter").toBool();
}

bool KJsApiWebWidget::getEnableForceQuitIntercept() const
{
    return d->browserAttributes.value("enableForceQuitIntercept").toBool();
}

QString KJsApiWebWidget::getVekExtensionAuthId() const
{
    return d->browserAttributes.value("vekExtensionAuthId").toString();
}

QString KJsApiWebWidget::getVekExtensionModuleId() const
{
    return d->browserAttributes.value("vekExtensionModuleId").toString();
}

bool KJsApiWebWidget::getHasFocus() const
{
    return d->browserAttributes.value("hasFocus").toBool();
}

bool KJsApiWebWidget::getEnablePaint() const
{
    return d->browserAttributes.value("enablePaint").toBool();
}

int KJsApiWebWidget::getLoadTimeoutInterval() const
{
    // The default is used only if the key is missing. A stored 0 stays 0, and text that isn't a
    // number also gives 0.
    return d->browserAttributes.value("loadTimeoutInterval", 10000).toInt();
}

bool KJsApiWebWidget::getUsePageReady() const
{
    return d->browserAttributes.value("usePageReady").toBool();
}

QString KJsApiWebWidget::getDrawBackgroundColor() const
{
    // Returned as text without a check. useAttributes() doesn't copy it.
    return d->browserAttributes.value("browserBackgroundColor").toString();
}

bool KJsApiWebWidget::isBrowserNativeEmbed() const
{
    return d->browserAttributes.value("browserNativeEmbed").toBool();
}

int KJsApiWebWidget::getLoadingPageType() const
{
    // A missing type gives 0, which isn't SkeletonPage, so createLoadingPage() makes the default
    // page.
    return d->native("loadingPage", "loadingType").toInt();
}

QString KJsApiWebWidget::getLoadingPageSkeletonPath() const
{
    // If the path is missing, isValidSvgFile() fails and the default loading page is used.
    return d->native("loadingPage", "skeletonPath").toString();
}

uint KJsApiWebWidget::getLoadingPageSizeType() const
{
    return d->native("loadingPage", "sizeType", 32).toUInt();
}

int KJsApiWebWidget::getLoadingPageBackgroundType() const
{
    return d->native("loadingPage", "backgroundType").toInt();
}

int KJsApiWebWidget::getLoadingPageCircleWidth() const
{
    // Width and height have separate defaults. If only "circleWidth" is set, to 80, the size is 80
    // x 50.
    return d->native("loadingPage", "circleWidth", 50).toInt();
}

int KJsApiWebWidget::getLoadingPageCircleHeight() const
{
    return d->native("loadingPage", "circleHeight", 50).toInt();
}

QString KJsApiWebWidget::getLoadingPageWaitingText() const
{
    return d->native("loadingPage", "waitingText").toString();
}

bool KJsApiWebWidget::getLoadingPageDelayShowLoadingAni() const
{
    return d->native("loadingPage", "delayShowLoadingAni").toBool();
}

bool KJsApiWebWidget::getErrorPageNeedCloseBtn() const
{
    // Read each time createFailedPage() runs, so a change applies to the next failure page and not
    // to one that exists.
    return d->native("errorPage", "bCloseBtn").toBool();
}

// Virtual, so a subclass can decide this without the stored attribute. setEnableFillet() changes
// only the attribute.
bool KJsApiWebWidget::getEnableFillet() const
{
    return d->native("fillet", "enableFillet").toBool();
}

int KJsApiWebWidget::getFilletRadiusWithoutTitleBar() const
{
    return d->native("fillet", "filletRadiusWithoutTitleBar").toInt();
}

int KJsApiWebWidget::getRoundShadowRadius() const
{
    return d->native("roundShadow", "radius").toInt();
}

int KJsApiWebWidget::getRoundShadowSpreadRadius() const
{
    return d->native("roundShadow", "spreadRadius").toInt();
}

void KJsApiWebWidget::setEnableFillet(bool on)
{
    // toMap() returns a copy, so the changed map has to be written back below. Other keys, such as
    // the radius, are kept. The next create(attributes) replaces the native map and with it this
    // value.
    QVariantMap fillet = d->nativeAttributes.value("fillet").toMap();
    fillet["enableFillet"] = on;
    d->nativeAttributes["fillet"] = fillet;
}

QMargins KJsApiWebWidget::getLoadingPageSkeletonMargins() const
{
    // Sides that are missing are 0. The values aren't scaled here, because KSvgSkeletonWidget does
    // that.
    const QVariantMap values = d->native("loadingPage", "skeletonMargins").toMap();
    return {values.value("left").toInt(), values.value("top").toInt(), values.value("right").toInt(),
            values.value("bottom").toInt()};
}

QVariantMap KJsApiWebWidget::getRoundShadowParams() const
{
    // Returns the whole group, because the shadow's init() takes it as a map.
    // createRoundShadowWidget() relies on an empty map if the group is missing.
    return d->nativeAttributes.value("roundShadow").toMap();
}
