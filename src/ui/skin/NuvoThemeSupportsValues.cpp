/*
 * Works out fonts, margins, borders and theme class names for a widget from the theme, the style
 * and the stored settings. Lookups start from a theme class name, either the one of the widget
 * itself or a preset one built from a class name and the size type. Each then asks KDrawHelper for
 * a hint, colour or font and falls back to a given or built-in value if the theme has none. The
 * methods here change no stored settings, so results follow the theme and the settings at the time
 * of the call.
 */
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/skin/NuvoThemeSupportsPrivate.h"

#include <QApplication>
#include <QFontMetrics>
#include <QWidget>

namespace {

// InvalidHint serves as the default value, so getting it back means that the theme has no such
// hint.
bool hasHint(const QString& themeClass, const QString& hint)
{
    return KDrawHelper::getHintFromTheme(themeClass, hint, KDrawHelper::InvalidHint) !=
           KDrawHelper::InvalidHint;
}

// Reads each side from the hint prefix + side, or from the plain side. If the theme has neither, leaves it
// unchanged.
QMargins readThemeMargins(const QString& themeClass, QMargins margins, const QString& prefix)
{
    // The lambda changes the by-value parameter margins, which is returned at the end. Values from
    // the theme are scaled here, while a side that the theme lacks keeps the number that was
    // passed in.
    const auto read = [&](const QString& side, void (QMargins::*setSide)(int)) {
        int value = KDrawHelper::getHintFromTheme(themeClass, prefix + side, KDrawHelper::InvalidHint);
        // With an empty prefix the first lookup has already used the plain name, so a second one
        // would be the same.
        if (value == KDrawHelper::InvalidHint && !prefix.isEmpty())
            value = KDrawHelper::getHintFromTheme(themeClass, side, KDrawHelper::InvalidHint);
        if (value != KDrawHelper::InvalidHint)
            (margins.*setSide)(scaled(value));
    };
    read("marginTop", &QMargins::setTop);
    read("marginLeft", &QMargins::setLeft);
    read("marginRight", &QMargins::setRight);
    read("marginBottom", &QMargins::setBottom);
    return margins;
}

// The target must not be null, which the callers check first. Without a theme class the colour
// comes from the palette and colorProperty plays no part.
QColor borderColor(const NuvoThemeSupports& supports, const QString& colorProperty)
{
    const QString themeClass = supports.themeClassName();
    if (themeClass.isEmpty())
        return supports.target()->palette().color(QPalette::AlternateBase);
    return KDrawHelper::getColorFromTheme(themeClass, colorProperty, QColor(), true);
}

} // namespace

QString NuvoThemeSupports::themeClassName() const
{
    const QWidget* widget = target();
    if (!widget)
        return QString();
    // The class for a clean surface is preferred, but if none is known for the widget, the
    // ordinary one is used.
    if (d->cleanSurface) {
        const QString cleanClass =
            KDrawHelper::knownThemeClassName(widget, KDrawHelper::cleanSurfaceSuffix());
        if (!cleanClass.isEmpty())
            return cleanClass;
    }
    return KDrawHelper::knownThemeClassName(widget);
}

QString NuvoThemeSupports::adjustThemeClassForSurface(const QString& themeClass, const QWidget* widget)
{
    return KDrawHelper::themeClassForSurface(themeClass, widget);
}

QString NuvoThemeSupports::findRelatedSurfaceThemeClass(const QWidget* widget)
{
    return KDrawHelper::surfaceThemeClassName(widget);
}

// For the component "Icon" of an object with the theme class "Panel" this tries "Icon_Of_Panel"
// and returns "Panel" if the theme doesn't have that.
QString componentThemeClassOfObject(const QObject* object, const QString& component)
{
    const QString themeClass = KDrawHelper::getObjectThemeClassName(object);
    const QString componentClass = component + "_Of_" + themeClass;
    return KDrawHelper::hasThemeClass(componentClass) ? componentClass : themeClass;
}

QString NuvoThemeSupports::getPresetThemeClassName() const
{
    return getPresetThemeClassNameOf(d->sizeType);
}

// A widget class name that was set replaces the name from the meta-object, so a subclass can use
// the presets of another class.
QString NuvoThemeSupports::getPresetThemeClassNameOf(SizeType sizeType) const
{
    const QWidget* widget = target();
    if (!widget)
        return QString();
    const QString base =
        d->widgetClassName.isEmpty() ? widget->metaObject()->className() : d->widgetClassName;
    return getPresetThemeClassNameOf(base, sizeType);
}

// For the base "NuvoButton", ST_Small gives "Preset_Of_NuvoButton_Small". ST_Custom gives the
// "Default" variant if the theme has it, and otherwise "Large", as do the remaining sizes. Only
// "Default" is looked up first, so the theme may lack the class that is returned.
QString NuvoThemeSupports::getPresetThemeClassNameOf(const QString& base, SizeType sizeType)
{
    if (base.isEmpty())
        return QString();
    const QString stem = "Preset_Of_" + base + '_';
    if (sizeType == ST_Small)
        return stem + "Small";
    if (sizeType == ST_Custom && KDrawHelper::hasThemeClass(stem + "Default"))
        return stem + "Default";
    return stem + "Large";
}

QMargins NuvoThemeSupports::presetContentsMargins(const QString& prefix) const
{
    const auto* style = target() ? sizingStyle(target()->style()) : nullptr;
    if (d->marginsMetricType && d->sizeType == ST_Custom) {
        const QMargins margins = style->marginsMetric(NuvoStyle::KMargnsMetric(d->marginsMetricType));
        // Margins that are 0 on all four sides count as no metric, and the theme is asked instead.
        if (!margins.isNull())
            return margins;
    }
    return presetContentsMargins(target() ? target()->contentsMargins() : QMargins(), prefix);
}

// A side that the preset class doesn't define keeps its value from usual.
QMargins NuvoThemeSupports::presetContentsMargins(const QMargins& usual, const QString& prefix) const
{
    return readThemeMargins(getPresetThemeClassNameOf(d->widgetClassName, d->sizeType), usual, prefix);
}

QFont NuvoThemeSupports::presetFont() const
{
    const QFont base = target() ? target()->font() : QApplication::font();
    return KDrawHelper::getFontFromTheme(getPresetThemeClassNameOf(d->widgetClassName, d->sizeType), "text",
                                         base, true, d->adaptToFontScaling, true);
}

QFont NuvoThemeSupports::textFont() const
{
    return textFontWithTheme(themeClassName());
}

QFont NuvoThemeSupports::textFont(const QFont& fallback) const
{
    return textFontWithTheme(themeClassName(), fallback);
}

QFont NuvoThemeSupports::textFontWithTheme(const QString& themeClass) const
{
    return textFontWithTheme(themeClass, presetFont());
}

// The order is the widget's own font if it was changed and automatic updates are off, then the
// prefixed theme font, then the plain one, then the fallback. Without a target the application
// font is returned and the fallback is ignored.
QFont NuvoThemeSupports::textFontWithTheme(const QString& themeClass, const QFont& fallback) const
{
    const QWidget* widget = target();
    if (!widget)
        return QApplication::font();
    if (d->fontChanged && !d->autoUpdateFont)
        return widget->font();

    const auto fromTheme = [&](const QString& property) {
        return KDrawHelper::getFontFromTheme(themeClass, property, KDrawHelper::invalidFont(), true,
                                             d->adaptToFontScaling, true);
    };
    // invalidFont() marks "not found", so each step runs only if the one before it found nothing.
    QFont font = KDrawHelper::invalidFont();
    if (!d->themePropertyPrefix.isEmpty())
        font = fromTheme(d->themePropertyPrefix + "text");
    if (font == KDrawHelper::invalidFont())
        font = fromTheme(QStringLiteral("text"));
    return font == KDrawHelper::invalidFont() ? fallback : font;
}

int NuvoThemeSupports::textWidth(const QString& text, int flags) const
{
    const QFontMetrics metrics(textFont());
    // The value -1 stands for no flags and measures the text as one run. With flags,
    // QFontMetrics::size handles line breaks and returns the width of the whole block.
    return flags == -1 ? metrics.horizontalAdvance(text) : metrics.size(flags, text).width();
}

// Without a valid border colour the width is 0. A fully transparent colour is still valid and
// keeps its width here, whereas hasColorProperty rejects it.
int NuvoThemeSupports::borderWidth(const QString& colorProperty) const
{
    if (!target() || !borderColor(*this, colorProperty.isEmpty() ? "border" : colorProperty).isValid())
        return 0;
    return scaled(KDrawHelper::getHintFromTheme(themeClassName(), "borderWidth", 1));
}

bool NuvoThemeSupports::hasColorProperty(const QString& colorProperty) const
{
    if (!target() || colorProperty.isEmpty())
        return false;
    const QColor color = borderColor(*this, colorProperty);
    return color.isValid() && color.alpha() > 0;
}

QSize NuvoThemeSupports::adaptedMetric(const QSize& size) const
{
    return d->adaptToFontScaling ? Scaling::uiFontScaledSize(size) : size;
}

int NuvoThemeSupports::adaptedMetric(int length) const
{
    // The cast cuts off a fraction instead of rounding, so 10.8 would become 10.
    return d->adaptToFontScaling ? int(Scaling::uiFontScaled(length)) : length;
}

// Only adds the bit for small controls. A State_Small that the caller has already set isn't
// removed for other sizes.
void NuvoThemeSupports::assignStyleOptionState(QStyle::State& state) const
{
    if (d->sizeType == ST_Small)
        state |= QStyle::State_Small;
}

bool NuvoThemeSupports::needUsingDefaultBorderRadius() const
{
    return !d->isExplicit(Private::ExplicitBorderRadius) &&
           !hasHint(themeClassName(), QStringLiteral("borderRadius"));
}

bool NuvoThemeSupports::needUsingDefaultSpacing() const
{
    return !d->isExplicit(Private::ExplicitSpacing) && !hasHint(themeClassName(), QStringLiteral("spacing"));
}

// One side in the theme is enough to make this false, even if the other three are missing. Only
// the plain names are checked, not those with a prefix.
bool NuvoThemeSupports::needUsingDefaultContentsMargins() const
{
    if (d->isExplicit(Private::ExplicitContentsMargins))
        return false;
    const QString themeClass = themeClassName();
    return !hasHint(themeClass, QStringLiteral("marginLeft")) &&
           !hasHint(themeClass, QStringLiteral("marginTop")) &&
           !hasHint(themeClass, QStringLiteral("marginRight")) &&
           !hasHint(themeClass, QStringLiteral("marginBottom"));
}
