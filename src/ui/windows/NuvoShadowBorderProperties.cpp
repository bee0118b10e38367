/*
 * Keeps the values that define the shadow's look and behaviour, and passes on their changes.
 * change() is the common way to set a style option: it drops the stored image, keeps the value
 * and, if the shadow is visible, requests a new layout and painting. The drop shadow helper has
 * its own copies of some options, which their setters renew and setFundamentalStyle() copies as a
 * set. Values from the theme go through the same public setters.
 */
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/NuvoShadowBorderPrivate.h"

using namespace KDrawHelper;
using Option = NuvoStyleOptionShadowBorder;

template<typename Value>
bool NuvoShadowBorder::change(Value Option::*member, const Value& value)
{
    // An equal value must not drop the image or cause a repaint. The result tells callers whether
    // things that depend on the value have to follow.
    if (d->option.*member == value)
        return false;
    d->option.clearCache();
    d->option.*member = value;
    layOutAgain();
    return true;
}

void NuvoShadowBorder::layOutAgain()
{
    if (!isVisible())
        return;
    reset();
    update();
}

QRadialGradient* NuvoShadowBorder::Private::cornerGradient(Qt::Corner corner)
{
    switch (corner) {
    case Qt::TopLeftCorner:
        return &option.topLeftInnerGradient;
    case Qt::TopRightCorner:
        return &option.topRightInnerGradient;
    case Qt::BottomLeftCorner:
        return &option.bottomLeftInnerGradient;
    case Qt::BottomRightCorner:
        return &option.bottomRightInnerGradient;
    }
    return nullptr;
}

// Returns the nearest radius with which rings look smooth.
int NuvoShadowBorder::Private::adjustedRadius(int requested) const
{
    if (dropShadow || option.shadowStyle != Option::ConcentricRings)
        return requested;
    return NuvoStyle::adjustedQtRingShadowRadius(requested, option.hasBorder);
}

void NuvoShadowBorder::setBorderThickness(int thickness)
{
    change(&Option::shadowWidth, qMax(thickness, 0));
}

int NuvoShadowBorder::borderThickness() const
{
    return d->option.shadowWidth;
}

void NuvoShadowBorder::setRadius(int radius)
{
    // layeredRadius keeps the request and radius the adjusted value, so that the adjustment can be
    // repeated when the line or the method changes. Both are compared, since two requests may be
    // adjusted to the same radius.
    const bool isNew = change(&Option::layeredRadius, radius);
    if (!change(&Option::radius, d->adjustedRadius(radius)) && !isNew)
        return;
    if (d->dropShadow)
        d->dropShadow->radius = d->option.radius;
    // The radius changes the mask but not the window's size, which is all that an unforced
    // resetGeometry() compares.
    if (isVisible())
        resetGeometry(true);
}

int NuvoShadowBorder::radius() const
{
    return d->option.radius;
}

void NuvoShadowBorder::setActiveBorderColor(const QColor& color)
{
    change(&Option::hasBorder, color.isValid());
    if (color.isValid())
        change(&Option::activeBorderColor, color);
    if (d->dropShadow)
        d->dropShadow->borderColor = color;
    // The adjustment for rings depends on hasBorder, so this must follow the change above.
    change(&Option::radius, d->adjustedRadius(d->option.layeredRadius));
}

QColor NuvoShadowBorder::activeBorderColor() const
{
    return d->option.hasBorder ? d->option.activeBorderColor : QColor();
}

void NuvoShadowBorder::setShadowStarterColor(const QColor& color)
{
    change(&Option::ringShadowColor, color);
    // An invalid colour reaches the option but not the helper, which keeps the one it has.
    if (d->dropShadow && color.isValid())
        d->dropShadow->shadowColor = color;
}

QColor NuvoShadowBorder::shadowStarterColor() const
{
    return d->option.ringShadowColor;
}

void NuvoShadowBorder::setShadowOffset(const QPoint& offset)
{
    if (change(&Option::shadowOffset, offset) && d->dropShadow)
        d->dropShadow->offset = offset;
}

QPoint NuvoShadowBorder::shadowOffset() const
{
    return d->option.shadowOffset;
}

void NuvoShadowBorder::setColorMultiplier(float multiplier)
{
    // A widened float isn't the nearest double: 0.1f is read back as about 0.1000000015.
    change(&Option::opacity, double(multiplier));
}

double NuvoShadowBorder::colorMultiplier() const
{
    return d->option.opacity;
}

void NuvoShadowBorder::setBiasFlag(bool bias)
{
    change(&Option::drawInnerLine, bias);
}

bool NuvoShadowBorder::biasFlag() const
{
    return d->option.drawInnerLine;
}

void NuvoShadowBorder::setNeedShadowStackMode(bool need)
{
    change(&Option::layered, need);
}

bool NuvoShadowBorder::needShadowStackMode() const
{
    return d->option.layered;
}

void NuvoShadowBorder::setNeedShadowOverlapBorder(bool need)
{
    change(&Option::borderInset, need);
}

bool NuvoShadowBorder::needShadowOverlapBorder() const
{
    return d->option.borderInset;
}

void NuvoShadowBorder::setNeedShadowGrabToHostCorner(bool need)
{
    if (change(&Option::grabHostCorners, need) && d->dropShadow)
        d->dropShadow->grabHostCorners = need;
}

bool NuvoShadowBorder::needShadowGrabToHostCorner() const
{
    return d->option.grabHostCorners;
}

void NuvoShadowBorder::setCornerShrinkedHost(bool shrinked)
{
    change(&Option::cornerShrinkedHost, shrinked);
}

void NuvoShadowBorder::setCornerShrinkedHostBackgroundColor(const QColor& color)
{
    change(&Option::cornerShrinkedHostBackgroundColor, color);
}

void NuvoShadowBorder::setCornerShrinkedHostBorderColor(const QColor& color)
{
    change(&Option::cornerShrinkedHostBorderColor, color);
}

void NuvoShadowBorder::setHostShrinkMargins(const QMargins& margins)
{
    // Not a style option, so the stored image stays, and equal margins request a new layout too.
    d->hostShrinkMargins = margins;
    layOutAgain();
}

void NuvoShadowBorder::setCornersInstrusion(int depth)
{
    // The same depth again doesn't bring back pieces that are hidden at the moment. The flag may
    // be set after change(), because reset() and update() take effect later.
    if (change(&Option::cornerExtent, depth))
        d->option.intrusionDisplayed = depth > 0;
}

int NuvoShadowBorder::cornersInstrusion() const
{
    return d->option.cornerExtent;
}

bool NuvoShadowBorder::allowDisplayInstrusion() const
{
    return d->option.intrusionDisplayed;
}

void NuvoShadowBorder::setCornerIntrudedGradient(Qt::Corner corner, const QRadialGradient& gradient,
                                                 bool customised)
{
    QRadialGradient* current = d->cornerGradient(corner);
    if (!current || *current == gradient)
        return;
    d->option.clearCache();
    *current = gradient;
    // One flag serves all four corners: the last call that brought a new gradient decides.
    d->option.cacheBypass = customised;
    update();
}

QGradient NuvoShadowBorder::cornerIntrudedGradient(Qt::Corner corner) const
{
    const QRadialGradient* gradient = d->cornerGradient(corner);
    return gradient ? QGradient(*gradient) : QGradient();
}

void NuvoShadowBorder::setReExposeIntrusionDelay(int milliseconds)
{
    d->reExposeTimer.setInterval(qMax(milliseconds, 0));
}

int NuvoShadowBorder::reExposeIntrusionDelayMSecs() const
{
    return d->reExposeTimer.interval();
}

void NuvoShadowBorder::enableCachedDraw(bool enable)
{
    d->option.useCache = enable;
    if (!enable)
        d->option.clearCache();
}

void NuvoShadowBorder::notifySnapState(bool snapped)
{
    // In translucent mode, a snapped shadow skips the faint fill in paintEvent() and goes on to
    // the usual painting.
    change(&Option::squareCorners, snapped);
}

void NuvoShadowBorder::setTranslucentMode(bool translucent)
{
    if (std::exchange(d->translucent, translucent) != translucent)
        update();
}

bool NuvoShadowBorder::translucentMode() const
{
    return d->translucent;
}

void NuvoShadowBorder::setNeedResize(bool need)
{
    d->needResize = need;
    // The mouse region depends on needResize, and no new layout is requested here that would renew
    // it.
    resetMouseRegion();
}

bool NuvoShadowBorder::needResize() const
{
    return d->needResize;
}

void NuvoShadowBorder::setNeedCheckWinState(bool need)
{
    d->needCheckWinState = need;
}

bool NuvoShadowBorder::needCheckWinState() const
{
    return d->needCheckWinState;
}

void NuvoShadowBorder::setForceHide(bool hide)
{
    d->forceHide = hide;
    // layOutAgain() does nothing for a hidden shadow, so it couldn't bring the shadow back.
    reset();
}

void NuvoShadowBorder::setRetainZOrderToParent(bool retain)
{
    d->retainToParent = retain;
}

NuvoShadowBorder::TYPE_BORDER NuvoShadowBorder::getHoverType() const
{
    constexpr struct
    {
        Qt::Edges edges;
        TYPE_BORDER type;
    } types[] = {{Qt::LeftEdge, LeftBorder},
                 {Qt::RightEdge, RightBorder},
                 {Qt::TopEdge, TopBorder},
                 {Qt::TopEdge | Qt::LeftEdge, TopLeftBorder},
                 {Qt::TopEdge | Qt::RightEdge, TopRightBorder},
                 {Qt::BottomEdge, BottomBorder},
                 {Qt::BottomEdge | Qt::LeftEdge, BottomLeftBorder},
                 {Qt::BottomEdge | Qt::RightEdge, BottomRightBorder}};
    for (const auto& each : types) {
        // The edges must match exactly, so a corner is never taken for one of its two sides, and
        // the order of the table doesn't matter.
        if (d->resizing.hoveredEdges() == each.edges)
            return each.type;
    }
    return NoBorder;
}

void NuvoShadowBorder::ensureDropShadowHelper()
{
    // An existing helper is kept, along with the values set on it. Its presence switches the
    // margins, the painting and resizesHost() over to the drop shadow.
    if (!d->dropShadow)
        d->dropShadow = std::make_unique<DropShadowHelper>(d->paintingMethod);
}

void NuvoShadowBorder::setPaintingMethod(PaintingMethod method)
{
    // Call this first, because setting a window flag hides the window.
    layOutAgain();
    d->paintingMethod = method;
    if (method == DropShadow || method == ThemeShadowBorder)
        ensureDropShadowHelper();
    // The pass that layOutAgain() has requested can show the window again, as resetGeometry()
    // calls show() on a hidden shadow.
    if (method == ThemeShadowBorder)
        setWindowFlag(Qt::WindowTransparentForInput);
    if (d->dropShadow)
        d->dropShadow->paintingMethod = method;
    const int style = method == RingShadow ? Option::ConcentricRings : Option::GradientStrips;
    if (change(&Option::shadowStyle, style))
        resetPaintingMethodStyleOptions();
}

NuvoShadowBorder::PaintingMethod NuvoShadowBorder::paintingMethod() const
{
    // The helper decides here, so the theme's method is reported as DropShadow too. The method
    // that was set is in d->paintingMethod.
    if (d->dropShadow)
        return DropShadow;
    return d->option.shadowStyle == Option::ConcentricRings ? RingShadow : NormalShadow;
}

void NuvoShadowBorder::setFundamentalStyle(DropShadowType type)
{
    ensureDropShadowHelper();
    DropShadowHelper& shadow = *d->dropShadow;
    shadow.applyDropShadowType(type);
    // Copied after the type has been applied, so that the shadow's own settings win. An invalid
    // colour leaves the helper's as it is.
    shadow.paintingMethod = d->paintingMethod;
    shadow.radius = d->option.radius;
    shadow.borderColor = activeBorderColor();
    if (d->option.ringShadowColor.isValid())
        shadow.shadowColor = d->option.ringShadowColor;
    shadow.offset = d->option.shadowOffset;
    shadow.grabHostCorners = d->option.grabHostCorners;
    d->shadowMargins = shadowMargins();
    layOutAgain();
}

void NuvoShadowBorder::setFundamentalShadowColor(const QColor& color)
{
    // Without a helper, the colour is dropped, not kept for later. Call setFundamentalStyle() or
    // choose a drop shadow first. The same holds for the offset and the width below.
    if (!d->dropShadow)
        return;
    d->dropShadow->shadowColor = color;
    update();
}

void NuvoShadowBorder::setFundamentalShadowOffset(int x, int y)
{
    if (!d->dropShadow)
        return;
    d->dropShadow->offsetX = x;
    d->dropShadow->offsetY = y;
    // The offsets count in the blur, so a repaint alone isn't enough: a width of 10 with offsets
    // of 0 and 4 gives a blur of 14.
    layOutAgain();
}

void NuvoShadowBorder::setFundamentalShadowWidth(int width)
{
    if (!d->dropShadow)
        return;
    d->dropShadow->width = width;
    layOutAgain();
}

void NuvoShadowBorder::setBorderThemeClass(const QString& themeClass)
{
    if (themeClass.isEmpty() || themeClass == d->borderThemeClass)
        return;
    d->borderThemeClass = themeClass;
    onThemeSkinChanged();
    // One connection serves later theme classes too, since the slot reads the class anew each
    // time. Qt::UniqueConnection prevents a second one. Without a skin, the values are set just
    // this once.
    if (NuvoSkin* skin = currentSkin())
        connect(skin, &NuvoSkin::inner_skinChanged, this, &NuvoShadowBorder::onThemeSkinChanged,
                Qt::UniqueConnection);
}

QString NuvoShadowBorder::borderThemeClass() const
{
    return d->borderThemeClass;
}

void NuvoShadowBorder::onThemeSkinChanged()
{
    const QString& themeClass = d->borderThemeClass;
    const auto scaledHint = [&](const QString& property) {
        return scaled(getHintFromTheme(themeClass, property, 0));
    };
    // These values remain if the theme lacks the class: no rounding, no line, no offset and an
    // invalid shadow colour.
    int radius = 0;
    QColor border, shadow;
    QPoint offset;
    if (hasThemeClass(themeClass)) {
        radius = scaledHint("borderRadius");
        if (getHintFromTheme(themeClass, "shadow-Border", 0) > 0)
            border = getColorFromTheme(themeClass, "border", QColor(0, 0, 0, 0x80));
        // The invalid default reveals whether shadow-color exists. If not, shadow is used, with
        // black at alpha 0x50 as the last resort, which is 80 of 255 or about 31%.
        shadow = getColorFromTheme(themeClass, "shadow-color", QColor());
        if (!shadow.isValid())
            shadow = getColorFromTheme(themeClass, "shadow", QColor(0, 0, 0, 0x50));
        offset = QPoint(scaledHint("shadow_OffsetX"), scaledHint("shadow_OffsetY"));
    }
    setRadius(radius);
    setActiveBorderColor(border);
    setShadowStarterColor(shadow);
    setShadowOffset(offset);
}
