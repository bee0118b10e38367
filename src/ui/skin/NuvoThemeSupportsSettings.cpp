/*
 * Keeps the settings of a widget's theme support in the shared private data, from which the theme
 * lookups take them. For some values a bit in explicitSettings records that they were set by hand,
 * and the needUsingDefault checks consult such bits before they ask the theme. Most setters just
 * store their value, so a widget isn't updated by them; the size type and the drawing method also
 * emit a signal when they change.
 */
#include "ui/skin/NuvoThemeSupportsPrivate.h"

Qt::Alignment NuvoThemeSupports::alignment() const
{
    return d->alignment;
}

// Passing false for explicitly stores the value but leaves an explicit bit from an earlier call in
// place.
void NuvoThemeSupports::setAlignment(Qt::Alignment alignment, bool explicitly)
{
    d->alignment = alignment;
    if (explicitly)
        d->setExplicit(Private::ExplicitAlignment, true);
}

int NuvoThemeSupports::spacing() const
{
    return d->spacing;
}

// Negative values become 0, so -3 is stored as 0. Marking the spacing as explicit makes
// needUsingDefaultSpacing return false, whatever the theme contains.
void NuvoThemeSupports::setSpacing(int spacing, bool explicitly)
{
    d->spacing = qMax(0, spacing);
    if (explicitly)
        d->setExplicit(Private::ExplicitSpacing, true);
}

int NuvoThemeSupports::borderRadius() const
{
    return d->borderRadius;
}

void NuvoThemeSupports::setBorderRadius(int radius, bool explicitly)
{
    d->borderRadius = qMax(0, radius);
    if (explicitly)
        d->setExplicit(Private::ExplicitBorderRadius, true);
}

int NuvoThemeSupports::roundFlag() const
{
    return d->roundFlag;
}

// The flag is stored as given, without the lower limit of 0 that applies to the spacing and the
// radius.
void NuvoThemeSupports::setRoundFlag(int flag, bool explicitly)
{
    d->roundFlag = flag;
    if (explicitly)
        d->setExplicit(Private::ExplicitRoundFlag, true);
}

// Changes just the explicit bit. The stored spacing stays, so it is still there when the bit is
// set again.
void NuvoThemeSupports::setUseDefaultSpacing(bool useDefault)
{
    d->setExplicit(Private::ExplicitSpacing, !useDefault);
}

bool NuvoThemeSupports::usingExplicitContentsMargins() const
{
    return d->isExplicit(Private::ExplicitContentsMargins);
}

void NuvoThemeSupports::setUseExplicitContentsMargins(bool use)
{
    d->setExplicit(Private::ExplicitContentsMargins, use);
}

// Writes the same bit as setUseExplicitContentsMargins with the opposite meaning, so the later of
// the two calls decides.
void NuvoThemeSupports::setUsingDefaultContentsMargins(bool useDefault)
{
    d->setExplicit(Private::ExplicitContentsMargins, !useDefault);
}

bool NuvoThemeSupports::usingExplicitTextFont() const
{
    return d->isExplicit(Private::ExplicitTextFont);
}

void NuvoThemeSupports::setUseExplicitTextFont(bool use)
{
    d->setExplicit(Private::ExplicitTextFont, use);
}

// Both flags are set before the font, because QWidget::setFont sends a font change event at once
// and code that handles it should already find the new settings.
void NuvoThemeSupports::setExplicitTextFont(const QFont& font)
{
    setAutoUpdateFont(false);
    setUseExplicitTextFont(true);
    if (target())
        target()->setFont(font);
}

NuvoThemeSupports::SizeType NuvoThemeSupports::sizeType() const
{
    return d->sizeType;
}

// The new value is stored before the signal, so that slots which ask for the size type or a preset
// theme class get the new one. Setting the same value again emits nothing.
void NuvoThemeSupports::setSizeType(SizeType sizeType)
{
    if (sizeType == d->sizeType)
        return;
    d->sizeType = sizeType;
    Q_EMIT sizeTypeChanged();
}

bool NuvoThemeSupports::useQtStyle() const
{
    return d->useQtStyle;
}

void NuvoThemeSupports::setUseQtStyle(bool use)
{
    if (use == d->useQtStyle)
        return;
    d->useQtStyle = use;
    Q_EMIT styleDrawingMethodChanged(use);
}

bool NuvoThemeSupports::needRefreshOnSkinChange() const
{
    return d->refreshOnSkinChange;
}

bool NuvoThemeSupports::needAdaptToFontScaling() const
{
    return d->adaptToFontScaling;
}

bool NuvoThemeSupports::needRestrictBorderMargins() const
{
    return d->restrictBorderMargins;
}

int NuvoThemeSupports::marginMetricType() const
{
    return d->marginsMetricType;
}

// With 0, presetContentsMargins doesn't ask the style for margins. Other values count only while
// the size type is ST_Custom.
void NuvoThemeSupports::setMarginsMetricType(int type)
{
    d->marginsMetricType = type;
}

bool NuvoThemeSupports::isFocusFrameEnabled() const
{
    return d->focusFrameEnabled;
}

void NuvoThemeSupports::setFocusFrameEnabled(bool enabled)
{
    d->focusFrameEnabled = enabled;
}

bool NuvoThemeSupports::needAutoTabFocusFrame() const
{
    return d->autoTabFocusFrame;
}

void NuvoThemeSupports::setAutoTabFocusFrame(bool automatic)
{
    d->autoTabFocusFrame = automatic;
}

bool NuvoThemeSupports::needAutoUpdateFont() const
{
    return d->autoUpdateFont;
}

void NuvoThemeSupports::setAutoUpdateFont(bool automatic)
{
    d->autoUpdateFont = automatic;
}

bool NuvoThemeSupports::needAutoUpdateContentsMargins() const
{
    return d->autoUpdateContentsMargins;
}

void NuvoThemeSupports::setAutoUpdateContentsMargins(bool automatic)
{
    d->autoUpdateContentsMargins = automatic;
}

QString NuvoThemeSupports::themePropertyPrefix() const
{
    return d->themePropertyPrefix;
}

// textFontWithTheme puts the prefix directly before "text", without a separator, and falls back to
// plain "text".
void NuvoThemeSupports::setThemePropertyPrefix(const QString& prefix)
{
    d->themePropertyPrefix = prefix;
}

QString NuvoThemeSupports::widgetClassName() const
{
    return d->widgetClassName;
}

void NuvoThemeSupports::setWidgetClassName(const QString& name)
{
    d->widgetClassName = name;
}

bool NuvoThemeSupports::getCleanSurfaceFlag() const
{
    return d->cleanSurface;
}
