#pragma once

#include "platform/Export.h"
#include "ui/theme/CurrentSkin.h"

#include <QBrush>
#include <QColor>
#include <QFont>
#include <QGradient>
#include <QImage>
#include <QMap>
#include <QMargins>
#include <QPalette>
#include <QPoint>
#include <QSharedPointer>
#include <QSize>
#include <QString>

#include <functional>

class IKThememLoader;
class QObject;
class QWidget;

// The current skin's colours, sizes, fonts and images by theme class and property name. If there is no skin,
// or its theme doesn't have the value, returns the fallback. The gallery's page "Theme" lists all names. GUI
// thread only.
//
//     const QColor link = KDrawHelper::getColorFromTheme("CommonThemePalette", "accent-text", Qt::blue);
namespace KDrawHelper {

// Stands for "no value" in a number.
constexpr int InvalidHint = 0xFFFFFF;
// Stands for "no value" in a font.
CORVANE_EXPORT const QFont& invalidFont();
// Stands for "no value" in margins.
CORVANE_EXPORT QMargins invalidMargins();
// Stands for "no value" in a point.
CORVANE_EXPORT QPoint getInvalidPoint();

CORVANE_EXPORT const QGradient getGradientFromTheme(const QString& themeClass, const QString& property,
                                                    const QGradient& fallback);
// Sets `brush` to the theme's gradient or plain colour. If the theme has neither, returns false and leaves
// `brush` unchanged.
CORVANE_EXPORT bool getBrushFromTheme(const QString& themeClass, const QString& property, QBrush& brush);
CORVANE_EXPORT QImage getImageFromTheme(const QString& themeClass, const QString& property,
                                        const QImage& fallback);
CORVANE_EXPORT QImage getScaledImageFromTheme(const QString& themeClass, const QString& property,
                                              const QSize& size, Qt::AspectRatioMode mode,
                                              const QImage& fallback);
// Returns the theme's image for the screen's scale factor. Uses the image that was drawn for the nearest
// factor, and scales it to the screen. nameForScale returns the name of the image for a factor, by default
// "name-1.50x". Tries the factors from minimumScale to maximumScale in steps.
CORVANE_EXPORT QImage getAutoScaledImageFromTheme(
    const QString& themeClass, const QString& name, double* scale, Qt::AspectRatioMode mode,
    std::function<QString(const QString&, double)>&& nameForScale, double minimumScale, double maximumScale,
    double step, const QImage& fallback);

// Returns the theme's font. If dpiScale is set, converts its design pixels to screen pixels. If fontScaling
// is set, applies the user's text size.
CORVANE_EXPORT QFont getFontFromTheme(const QString& themeClass, const QString& property,
                                      const QFont& fallback, bool dpiScale = true, bool fontScaling = true,
                                      bool ignoreGlobalUserStyle = false);
CORVANE_EXPORT QFont getFontFromThemeWithDpi(const QString& themeClass, const QString& property,
                                             const QFont& fallback, bool* found = nullptr);
// Returns the margins from the theme's hints `prefix` + "marginLeft" + `suffix` and so on. Sides that the
// theme doesn't have are those of `fallback`, and are scaled like the others.
CORVANE_EXPORT QMargins getMarginsFromTheme(const QString& themeClass, const QMargins& fallback,
                                            bool dpiScale = true, const QString& prefix = QString(),
                                            const QString& suffix = QString());
// Returns the size from the theme's hints `prefix` + "width" + `suffix` and `prefix` + "height" + `suffix`.
// `fallback` isn't scaled.
CORVANE_EXPORT QSize getSizeFromTheme(const QString& themeClass, const QSize& fallback, bool dpiScale = true,
                                      const QString& prefix = QString(), const QString& suffix = QString());
// Returns the colours of a theme class: background in Window, title in WindowText, text in Text, border in
// Shadow. The inactive group of Button and Highlight has the background and border under the mouse, the
// active group the pressed ones. Colours that the theme doesn't have are invalid.
CORVANE_EXPORT QPalette getPaletteFromTheme(const QString& themeClass);

CORVANE_EXPORT QMap<QString, QColor> getPropColorsMaps(const QString& themeClass);
CORVANE_EXPORT QMap<QString, QFont> getPropFontsMaps(const QString& themeClass);
CORVANE_EXPORT QMap<QString, int> getPropHintsMaps(const QString& themeClass);
CORVANE_EXPORT QMap<QString, QString> getPropPaletteNamesMaps(const QString& themeClass);
CORVANE_EXPORT QColor getBaseColor();
CORVANE_EXPORT QColor getCommonTextColor();
CORVANE_EXPORT QColor getCommonLayerThemeColor();
CORVANE_EXPORT QColor getDisabledTextColor();
// Returns whether windows can have a blurred background. Only the light skin that is part of the library
// supports it.
CORVANE_EXPORT bool isGaussianBlurEffectAvailable();
// Returns whether the settings allow styled window backgrounds.
CORVANE_EXPORT bool isUIStyledBgSupported();
CORVANE_EXPORT bool hasShadowBorder(const QString& themeClass);
CORVANE_EXPORT QString getCurrentSkinNameFromTheme();
CORVANE_EXPORT bool hasFundamentalStyleHint(const QWidget* widget);
// Returns the font family to use instead of `family`. In some products, the application's font replaces the
// usual font of the skins.
CORVANE_EXPORT QString getSystemMatchFont(const QString& family);

CORVANE_EXPORT bool hasThemeClass(const QString& themeClass);
CORVANE_EXPORT bool hasThemeClass(const QObject* object);
CORVANE_EXPORT bool hasThemeImage(const QString& themeClass);
CORVANE_EXPORT bool hasUserImageHref(const QString& themeClass, const QString& property);
CORVANE_EXPORT bool hasUserThemeClass(const QString& themeClass);
CORVANE_EXPORT bool hasUserThemeColor(const QString& themeClass, const QString& property);
CORVANE_EXPORT bool hasUserThemeGradient(const QString& themeClass, const QString& property);
CORVANE_EXPORT void removeUserThemeClass(const QString& themeClass);
CORVANE_EXPORT void addSubTheme(const QSharedPointer<IKThememLoader>& theme, const QString& name);
CORVANE_EXPORT void removeSubTheme(const QSharedPointer<IKThememLoader>& theme, const QString& name);
CORVANE_EXPORT bool checkCleanSurface(const QObject* object);

// Returns the theme class of an object: its property "themeClassName" if the theme has that class, otherwise
// its class name. Returns `fallback` if `object` is null.
CORVANE_EXPORT QString getObjectThemeClassName(const QObject* object, const QString& fallback = QString());
// Returns the first theme class that the theme has: the object's property "themeClassName", its class name,
// or a base class, each followed by `suffix`. If there is none, returns the last name that was tried. Returns
// `fallback` if `object` is null.
CORVANE_EXPORT QString findObjectThemeClassName(const QObject* object, const QString& fallback = QString(),
                                                const QString& suffix = QString());
// Returns the theme class that findObjectThemeClassName() finds, or an empty string if the theme has none.
QString knownThemeClassName(const QObject* object, const QString& suffix = QString());
// Returns the object's property "themeClassName".
QString ownThemeClassName(const QObject* object);
// Returns a property that was set on the object, but isn't declared by its class. Faster than
// QObject::property(), which compares the name with all declared properties first.
QVariant dynamicProperty(const QObject* object, const char* name);
// Returns the suffix of theme classes for widgets on a clean surface, an area on which widgets look plainer.
QString cleanSurfaceSuffix();
// Returns themeClass with the suffix for clean surfaces if the widget is on one, otherwise without it.
QString themeClassForSurface(const QString& themeClass, const QWidget* widget);
// Returns the widget's theme class. For a widget on a clean surface, prefers the class for clean surfaces.
QString surfaceThemeClassName(const QWidget* widget);

} // namespace KDrawHelper
