/*
 * Completes shadow arguments in steps: a value that the caller has set stays, an unset one comes
 * from the theme class, and the fallback serves where the theme has none. Presets work the other
 * way round and overwrite nearly everything.
 */
#include "ui/draw/KDrawHelperArguments.h"

#include "ui/draw/DesignPixels.h"

#include <QEasingCurve>
#include <QPainter>

namespace {

// Returns the scaled hint. If the theme doesn't have it, returns the box's corner radius.
int scaledHintOrBorderRadius(const QString& themeClass, const QString& property, int fallback)
{
    // The fallback is in design pixels too, since scaledHint() scales whichever value it gets: 12
    // becomes 18 at a scale of 1.5.
    const int radius = KDrawHelper::getHintFromTheme(themeClass, "borderRadius", fallback);
    return scaledHint(themeClass, property, radius);
}

KDrawHelper::KDrawShadowArgs makeBuiltInShadow()
{
    KDrawHelper::KDrawShadowArgs shadow;
    shadow.radius = 12;
    shadow.curve = QEasingCurve::OutCubic;
    shadow.offsetX = 0;
    shadow.offsetY = 0;
    shadow.blurRadius = 12;
    // An alpha of 26 out of 255 is about 10 % black.
    shadow.color = QColor(0, 0, 0, 26);
    return shadow;
}

} // namespace

namespace KDrawHelper {

KDrawBackGroundColorArgs::KDrawBackGroundColorArgs()
    : borderWidth(scaled(1))
{}

KDrawShadowArgs::KDrawShadowArgs(const QString& themeClass)
{
    initFrom(themeClass);
}

// Copies all values first, then fills those that are still unset from the copied theme class.
KDrawShadowArgs::KDrawShadowArgs(const KDrawShadowArgs& other)
{
    *this = other;
    initFrom(other.themeClass);
}

void KDrawShadowArgs::initFrom(const QString& themeClass)
{
    static const KDrawShadowArgs builtIn = makeBuiltInShadow();
    initFrom(themeClass, builtIn);
}

// InvalidHint or an invalid colour marks a value as unset. Once filled, a value is kept, so a
// second call with another class doesn't replace it.
void KDrawShadowArgs::initFrom(const QString& shadowClass, const KDrawShadowArgs& fallback)
{
    if (radius == InvalidHint)
        radius = scaledHintOrBorderRadius(shadowClass, "shadowRadius", fallback.radius);
    if (blurRadius == InvalidHint)
        blurRadius = scaledHintOrBorderRadius(shadowClass, "shadow-blur-radius", fallback.blurRadius);
    if (spreadRadius == InvalidHint)
        spreadRadius = scaledHint(shadowClass, "shadow-spread-radius");
    if (offsetX == InvalidHint)
        offsetX = scaledHint(shadowClass, "shadow_OffsetX", fallback.offsetX);
    if (offsetY == InvalidHint)
        offsetY = scaledHint(shadowClass, "shadow_OffsetY", fallback.offsetY);
    if (!color.isValid())
        color = getColorFromTheme(shadowClass, "shadow", fallback.color);
    if (curve == InvalidHint)
        curve = getHintFromTheme(shadowClass, "shadow-curve", fallback.curve);
    if (renderHints == InvalidHint)
        renderHints = getHintFromTheme(shadowClass, "RenderHints", QPainter::Antialiasing);
    themeClass = shadowClass;
}

// For an unknown type, returns false and leaves args unchanged. Otherwise only the caller's
// offsetY has an influence, in screen pixels; unset counts as 0.
bool getPresetShadowArgs(PresetShadowType type, const QRect& box, KDrawShadowArgs& args)
{
    if (type != PresetShadowBoxSmall)
        return false;

    const QString themeClass = "KShadowPreset-box-small";
    const int offset = args.offsetY == InvalidHint ? 0 : args.offsetY;
    args.offsetX = 0;
    // Growing the blur by the offset keeps the shadow visible on the side it moves away from. With
    // a scaled hint of 10 and an offset of -4, the blur is 14, and the shadow extends 18 above the
    // box and 10 below.
    args.blurRadius = scaledHint(themeClass, "shadowRadius") + qAbs(offset);
    args.rect = box.marginsAdded(QMargins(args.blurRadius, args.blurRadius, args.blurRadius, args.blurRadius))
                    .translated(0, offset);
    args.color = getColorFromTheme(themeClass, "shadow", QColor());
    // Multiplies both opacities: a hint of 51 is 0.2, which turns an alpha of 0.5 into 0.1.
    // Without the hint, the shadow is fully transparent.
    if (args.color.isValid())
        args.color.setAlphaF(getHintFromTheme(themeClass, "shadow-opacity", 0) / 255.0 * args.color.alphaF());
    args.radius = scaledHint(themeClass, "borderRadius");
    args.curve = QEasingCurve::OutCubic;
    args.renderHints = QPainter::Antialiasing;
    return true;
}

} // namespace KDrawHelper
