/*
 * Reads colours, fonts, sizes and images from the current theme and finds out which theme class
 * applies to an object. Lookups ask currentTheme() anew each time and return a fallback or an
 * empty value while there is no theme. What concerns the whole skin, such as its name, comes from
 * currentSkin(). Theme classes are found through the object's own "themeClassName" property first
 * and then through its C++ classes. A suffix selects the variants for clean surfaces.
 */
#include "ui/draw/KDrawHelperTheme.h"

#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "ui/draw/Scaling.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/theme/SkinNames.h"

#include <QApplication>
#include <QWidget>

#include <private/qobject_p.h>

namespace {

// Cuts off the fraction, so a scaled size of 16.25 becomes 16. Callers check for a positive pixel
// size first, because QFont returns -1 for fonts that are set in points.
void scalePixelSize(QFont& font)
{
    font.setPixelSize(int(Scaling::dpiScaled(font.pixelSize())));
}

// A QFont has either a point size or a pixel size and reports the other one as -1, so just one
// branch applies. Pixel size 14 with factor 1.1 becomes 15. A factor of 0 or less leaves the font
// unchanged.
void applyFontScaling(QFont& font, double factor)
{
    if (factor <= 0)
        return;
    if (font.pointSizeF() > 0)
        font.setPointSizeF(font.pointSizeF() * factor);
    else if (font.pixelSize() > 0)
        font.setPixelSize(int(font.pixelSize() * factor));
}

void substituteFamily(QFont& font)
{
    const QString family = KDrawHelper::getSystemMatchFont(font.family());
    // setFamily() would mark the family as chosen explicitly even if the name stays the same.
    if (family != font.family())
        font.setFamily(family);
}

} // namespace

namespace KDrawHelper {

// Serves as a marker for a missing font. getFontFromTheme() compares with it and leaves such a
// font unscaled.
const QFont& invalidFont()
{
    static const QFont font = [] {
        QFont result;
        result.setPixelSize(InvalidHint);
        return result;
    }();
    return font;
}

QMargins invalidMargins()
{
    return QMargins(InvalidHint, InvalidHint, InvalidHint, InvalidHint);
}

QPoint getInvalidPoint()
{
    return QPoint(-0x7FFFFFFF, -0x7FFFFFFF);
}

const QGradient getGradientFromTheme(const QString& themeClass, const QString& property,
                                     const QGradient& fallback)
{
    const IKThememLoader* const loader = currentTheme();
    return loader ? loader->getGradient(themeClass, property, fallback) : fallback;
}

// A gradient has priority over a colour of the same name. If the theme has neither, `brush` keeps
// its value.
bool getBrushFromTheme(const QString& themeClass, const QString& property, QBrush& brush)
{
    const QGradient gradient = getGradientFromTheme(themeClass, property, QGradient());
    if (gradient.type() != QGradient::NoGradient) {
        brush = QBrush(gradient);
        return true;
    }
    const QColor color = getColorFromTheme(themeClass, property, QColor());
    if (color.isValid())
        brush = QBrush(color);
    return color.isValid();
}

QImage getImageFromTheme(const QString& themeClass, const QString& property, const QImage& fallback)
{
    IKThememLoader* const loader = currentTheme();
    return loader ? loader->getImage(themeClass, property, fallback) : fallback;
}

QImage getScaledImageFromTheme(const QString& themeClass, const QString& property, const QSize& size,
                               Qt::AspectRatioMode mode, const QImage& fallback)
{
    IKThememLoader* const loader = currentTheme();
    return loader ? loader->getScaledImage(themeClass, property, size, mode, fallback) : fallback;
}

// Scales only a font that the theme has found, so a fallback has to come in its final size. The
// screen's scale is applied before the skin's font factor. The family is checked for a substitute
// in either case.
QFont getFontFromTheme(const QString& themeClass, const QString& property, const QFont& fallback,
                       bool dpiScale, bool fontScaling, bool ignoreGlobalUserStyle)
{
    QFont font = fallback;
    bool found = false;
    if (IKThememLoader* const loader = currentTheme())
        font = loader->getFont(themeClass, property, fallback, &found, ignoreGlobalUserStyle);
    if (found && font != invalidFont()) {
        if (dpiScale && font.pixelSize() > 0)
            scalePixelSize(font);
        if (fontScaling)
            applyFontScaling(font, currentSkin()->fontScalingFactor());
    }
    substituteFamily(font);
    return font;
}

// Unlike getFontFromTheme(), this leaves out the skin's font factor and reports whether the theme
// has the font. `found` may be null.
QFont getFontFromThemeWithDpi(const QString& themeClass, const QString& property, const QFont& fallback,
                              bool* found)
{
    QFont font = fallback;
    bool isFound = false;
    if (IKThememLoader* const loader = currentTheme())
        font = loader->getFont(themeClass, property, fallback, &isFound, false);
    if (isFound && font.pixelSize() > 0)
        scalePixelSize(font);
    if (found)
        *found = isFound;
    substituteFamily(font);
    return font;
}

QMargins getMarginsFromTheme(const QString& themeClass, const QMargins& fallback, bool dpiScale,
                             const QString& prefix, const QString& suffix)
{
    if (!currentTheme())
        return fallback;
    // Each side falls back on its own, so a theme can define just some of them. The prefix
    // "title-" and the suffix "-hover" give "title-marginLeft-hover".
    const auto side = [&](const char* name, int sideFallback) {
        return getHintFromTheme(themeClass, prefix + QLatin1String(name) + suffix, sideFallback);
    };
    const QMargins margins(side("marginLeft", fallback.left()), side("marginTop", fallback.top()),
                           side("marginRight", fallback.right()), side("marginBottom", fallback.bottom()));
    return dpiScale ? Scaling::dpiScaledMargins(margins) : margins;
}

QSize getSizeFromTheme(const QString& themeClass, const QSize& fallback, bool dpiScale, const QString& prefix,
                       const QString& suffix)
{
    // A missing value stays -1, which makes the size invalid. One missing side is therefore enough
    // to return the whole fallback, which isn't scaled. A side of 0 is valid.
    const QSize size(getHintFromTheme(themeClass, prefix + QLatin1String("width") + suffix, -1),
                     getHintFromTheme(themeClass, prefix + QLatin1String("height") + suffix, -1));
    if (!size.isValid())
        return fallback;
    return dpiScale ? Scaling::dpiScaledSize(size) : size;
}

// Uses the palette as a container for the colours of a theme class, with some groups standing for
// states: Inactive holds the colours for hovering and Active those for pressing. For example,
// "background-hover" is the Button colour of the Inactive group.
QPalette getPaletteFromTheme(const QString& themeClass)
{
    static constexpr struct
    {
        const char* property;
        QPalette::ColorGroup group;
        QPalette::ColorRole role;
    } entries[] = {
        {"background", QPalette::All, QPalette::Window},
        {"title", QPalette::All, QPalette::WindowText},
        {"text", QPalette::All, QPalette::Text},
        {"background-hover", QPalette::Inactive, QPalette::Button},
        {"background-down", QPalette::Active, QPalette::Button},
        {"border", QPalette::All, QPalette::Shadow},
        {"border-hover", QPalette::Inactive, QPalette::Highlight},
        {"border-down", QPalette::Active, QPalette::Highlight},
    };

    QPalette palette;
    // Clears these roles in all groups, so that a colour missing from the theme is invalid and not
    // a default one.
    for (const auto& entry : entries)
        palette.setColor(entry.role, QColor());
    if (!hasThemeClass(themeClass))
        return palette;
    for (const auto& entry : entries) {
        const QColor color = getColorFromTheme(themeClass, QLatin1String(entry.property), QColor());
        if (color.isValid())
            palette.setColor(entry.group, entry.role, color);
    }
    return palette;
}

QMap<QString, QColor> getPropColorsMaps(const QString& themeClass)
{
    IKThememLoader* const loader = currentTheme();
    return loader ? loader->getPropColorsMap(themeClass) : QMap<QString, QColor>();
}

QMap<QString, QFont> getPropFontsMaps(const QString& themeClass)
{
    IKThememLoader* const loader = currentTheme();
    return loader ? loader->getPropFontsMap(themeClass) : QMap<QString, QFont>();
}

QMap<QString, int> getPropHintsMaps(const QString& themeClass)
{
    IKThememLoader* const loader = currentTheme();
    return loader ? loader->getPropHintsMap(themeClass) : QMap<QString, int>();
}

QMap<QString, QString> getPropPaletteNamesMaps(const QString& themeClass)
{
    IKThememLoader* const loader = currentTheme();
    return loader ? loader->getPropPaletteNamesMap(themeClass) : QMap<QString, QString>();
}

// Returns an invalid colour if the theme doesn't define it, while the functions below fall back to
// a visible one.
QColor getBaseColor()
{
    return getColorFromTheme(QStringLiteral("theme"), QStringLiteral("theme1"), QColor());
}

QColor getCommonTextColor()
{
    return getColorFromTheme(QStringLiteral("common"), QStringLiteral("text"), Qt::black);
}

QColor getCommonLayerThemeColor()
{
    return getColorFromTheme(QStringLiteral("common"), QStringLiteral("layertheme"), Qt::white);
}

QColor getDisabledTextColor()
{
    return getColorFromTheme(QStringLiteral("common"), QStringLiteral("text-disable"), Qt::gray);
}

bool isGaussianBlurEffectAvailable()
{
    return getCurrentSkinNameFromTheme() == corvane::lightSkinName();
}

bool isUIStyledBgSupported()
{
    return krt::KCommonSettings().value("SupportStyledBackground", false).toBool();
}

bool hasShadowBorder(const QString& themeClass)
{
    const QColor color = getColorFromTheme(themeClass, QStringLiteral("shadow-blur-radius"), QColor());
    return color.isValid() && color.alpha() > 0;
}

QString getCurrentSkinNameFromTheme()
{
    return currentSkin() ? currentSkin()->getSkinInfo().name : QString();
}

bool hasFundamentalStyleHint(const QWidget* widget)
{
    return widget && widget->property("fundamentalStyleHint").toBool();
}

// Replaces one family by that of the application's font if the feature is supported; other names
// are returned as they are. The feature and the font are only asked for once an application object
// exists.
QString getSystemMatchFont(const QString& family)
{
    const bool isReplaced = family == QLatin1String("Microsoft YaHei") && QCoreApplication::instance() &&
                            krt::kcmc::support(QStringLiteral("VuviZiQAppFont"));
    return isReplaced ? QApplication::font().family() : family;
}

bool hasThemeClass(const QString& themeClass)
{
    IKThememLoader* const loader = currentTheme();
    return loader && !themeClass.isEmpty() && loader->hasThemeClass(themeClass);
}

// Tries only the object's own name and its most derived class, while knownThemeClassName() also
// tries base classes.
bool hasThemeClass(const QObject* object)
{
    return object && (hasThemeClass(ownThemeClassName(object)) ||
                      hasThemeClass(QString::fromLatin1(object->metaObject()->className())));
}

bool hasThemeImage(const QString& themeClass)
{
    IKThememLoader* const loader = currentTheme();
    return loader && loader->hasThemeImage(themeClass);
}

bool hasUserImageHref(const QString& themeClass, const QString& property)
{
    IKThememLoader* const loader = currentTheme();
    return loader && loader->hasUserImageHref(themeClass, property);
}

bool hasUserThemeClass(const QString& themeClass)
{
    IKThememLoader* const loader = currentTheme();
    return loader && loader->hasUserThemeClass(themeClass);
}

bool hasUserThemeColor(const QString& themeClass, const QString& property)
{
    IKThememLoader* const loader = currentTheme();
    return loader && loader->hasUserColor(themeClass, property);
}

bool hasUserThemeGradient(const QString& themeClass, const QString& property)
{
    IKThememLoader* const loader = currentTheme();
    return loader && loader->hasUserGradient(themeClass, property);
}

void removeUserThemeClass(const QString& themeClass)
{
    if (IKThememLoader* const loader = currentTheme())
        loader->removeUserThemeClass(themeClass);
}

void addSubTheme(const QSharedPointer<IKThememLoader>& subTheme, const QString& name)
{
    if (IKThememLoader* const loader = currentTheme())
        loader->addSubTheme(subTheme, name);
}

void removeSubTheme(const QSharedPointer<IKThememLoader>& subTheme, const QString& name)
{
    if (IKThememLoader* const loader = currentTheme())
        loader->removeSubTheme(subTheme, name);
}

bool checkCleanSurface(const QObject* object)
{
    return currentSkin() && currentSkin()->checkOnCleanSurfaceArea(object);
}

QString ownThemeClassName(const QObject* object)
{
    return dynamicProperty(object, "themeClassName").toString();
}

// Reads Qt's private data instead of calling property(), so it finds only dynamic properties, not
// those declared with Q_PROPERTY. This ties it to the private headers of the Qt version in use.
// `object` must not be null.
QVariant dynamicProperty(const QObject* object, const char* name)
{
    // The data may be null for an object without dynamic properties. Names and values are parallel
    // lists, so an index found in one fits the other.
    const auto* extra = QObjectPrivate::get(const_cast<QObject*>(object))->extraData;
    const int index = extra ? extra->propertyNames.indexOf(name) : -1;
    return index < 0 ? QVariant() : extra->propertyValues.at(index);
}

// The fallback is used only for a null object. The C++ class name is returned without checking
// that the theme knows it.
QString getObjectThemeClassName(const QObject* object, const QString& fallback)
{
    if (!object)
        return fallback;
    const QString themeClass = ownThemeClassName(object);
    return hasThemeClass(themeClass) ? themeClass : QString::fromLatin1(object->metaObject()->className());
}

// If the search finds nothing, the result is "QObject" with the suffix, which the theme doesn't
// have either, as the search has already tried it. A caller that needs a known class must check
// the result.
QString findObjectThemeClassName(const QObject* object, const QString& fallback, const QString& suffix)
{
    if (!object)
        return fallback;
    const QString themeClass = knownThemeClassName(object, suffix);
    return themeClass.isEmpty() ? "QObject" + suffix : themeClass;
}

// Tries the object's own name, then its C++ classes from the most derived one to QObject. For a
// QPushButton and the suffix "-Clean" these are "QPushButton-Clean", "QAbstractButton-Clean",
// "QWidget-Clean" and "QObject-Clean". An empty result means that the theme knows none of them.
// `object` must not be null.
QString knownThemeClassName(const QObject* object, const QString& suffix)
{
    QString themeClass = ownThemeClassName(object);
    if (!themeClass.isEmpty()) {
        if (!themeClass.endsWith(suffix))
            themeClass += suffix;
        if (hasThemeClass(themeClass))
            return themeClass;
    }
    for (const QMetaObject* type = object->metaObject(); type; type = type->superClass()) {
        themeClass = QString::fromLatin1(type->className()) + suffix;
        if (hasThemeClass(themeClass))
            return themeClass;
    }
    return QString();
}

QString cleanSurfaceSuffix()
{
    return QStringLiteral("-Clean");
}

// Adds or removes the suffix to match the surface, without asking whether the theme has the
// resulting class. On a clean surface "Panel" becomes "Panel-Clean"; elsewhere "Panel-clean"
// becomes "Panel", as case is ignored.
QString themeClassForSurface(const QString& themeClass, const QWidget* widget)
{
    if (themeClass.isEmpty() || !widget)
        return themeClass;
    const QString suffix = cleanSurfaceSuffix();
    const bool isCleanClass = themeClass.endsWith(suffix, Qt::CaseInsensitive);
    if (checkCleanSurface(widget))
        return isCleanClass ? themeClass : themeClass + suffix;
    return isCleanClass ? themeClass.chopped(suffix.size()) : themeClass;
}

QString surfaceThemeClassName(const QWidget* widget)
{
    if (checkCleanSurface(widget)) {
        const QString cleanClass = findObjectThemeClassName(widget, QString(), cleanSurfaceSuffix());
        // The search can return "QObject-Clean" even if the theme lacks it. In that case the class
        // without the suffix is used.
        if (hasThemeClass(cleanClass))
            return cleanClass;
    }
    return findObjectThemeClassName(widget);
}

} // namespace KDrawHelper
