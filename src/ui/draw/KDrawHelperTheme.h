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

// What the current skin says: its colours, sizes, fonts and images by theme class and property name. Without
// a skin, or where its theme has no such value, the caller's fallback comes back. For the GUI thread only.
//
//     const QColor link = KDrawHelper::getColorFromTheme("CommonThemePalette", "accent-text", Qt::blue);
namespace KDrawHelper {

// Mean "no value" where a plain type has no such value of its own. An unset colour is an invalid QColor.
constexpr int InvalidHint = 0xFFFFFF;
CORVANE_EXPORT const QFont& invalidFont();
CORVANE_EXPORT QMargins invalidMargins();
CORVANE_EXPORT QPoint getInvalidPoint();

CORVANE_EXPORT const QGradient getGradientFromTheme(const QString& themeClass, const QString& property,
                                                    const QGradient& fallback);
// A gradient if the theme has one, else a plain colour. False, and the brush as it was, if it has neither.
CORVANE_EXPORT bool getBrushFromTheme(const QString& themeClass, const QString& property, QBrush& brush);
CORVANE_EXPORT QImage getImageFromTheme(const QString& themeClass, const QString& property,
                                        const QImage& fallback);
CORVANE_EXPORT QImage getScaledImageFromTheme(const QString& themeClass, const QString& property,
                                              const QSize& size, Qt::AspectRatioMode mode,
                                              const QImage& fallback);
// The image drawn for the scale factor nearest to the screen's, scaled to the screen. Images for a scale are
// named by nameForScale, or "name-1.50x" without one. Factors from minimumScale to maximumScale are tried in
// steps.
CORVANE_EXPORT QImage getAutoScaledImageFromTheme(
    const QString& themeClass, const QString& name, double* scale, Qt::AspectRatioMode mode,
    std::function<QString(const QString&, double)>&& nameForScale, double minimumScale, double maximumScale,
    double step, const QImage& fallback);

// Pixel sizes are design pixels: dpiScale turns them into the screen's. fontScaling applies the user's font
// size.
CORVANE_EXPORT QFont getFontFromTheme(const QString& themeClass, const QString& property,
                                      const QFont& fallback, bool dpiScale = true, bool fontScaling = true,
                                      bool ignoreGlobalUserStyle = false);
CORVANE_EXPORT QFont getFontFromThemeWithDpi(const QString& themeClass, const QString& property,
                                             const QFont& fallback, bool* found = nullptr);
// The hints prefix + "marginLeft" + suffix and so on. Sides that the theme lacks keep the fallback's, scaled
// too.
CORVANE_EXPORT QMargins getMarginsFromTheme(const QString& themeClass, const QMargins& fallback,
                                            bool dpiScale = true, const QString& prefix = QString(),
                                            const QString& suffix = QString());
// The hints prefix + "width" + suffix and prefix + "height" + suffix. The fallback isn't scaled.
CORVANE_EXPORT QSize getSizeFromTheme(const QString& themeClass, const QSize& fallback, bool dpiScale = true,
                                      const QString& prefix = QString(), const QString& suffix = QString());
// Background in Window, title in WindowText, text in Text, border in Shadow. The hover look of background and
// border stands in the inactive group of Button and Highlight, the pressed look in their active group. What
// the theme lacks is an invalid colour.
CORVANE_EXPORT QPalette getPaletteFromTheme(const QString& themeClass);

CORVANE_EXPORT QMap<QString, QColor> getPropColorsMaps(const QString& themeClass);
CORVANE_EXPORT QMap<QString, QFont> getPropFontsMaps(const QString& themeClass);
CORVANE_EXPORT QMap<QString, int> getPropHintsMaps(const QString& themeClass);
CORVANE_EXPORT QMap<QString, QString> getPropPaletteNamesMaps(const QString& themeClass);

// Values that many ask for.
CORVANE_EXPORT QColor getBaseColor();
CORVANE_EXPORT QColor getCommonTextColor();
CORVANE_EXPORT QColor getCommonLayerThemeColor();
CORVANE_EXPORT QColor getDisabledTextColor();
// Blurred window backgrounds, which only the light skin that ships has, and styled ones, which the settings
// turn on.
CORVANE_EXPORT bool isGaussianBlurEffectAvailable();
CORVANE_EXPORT bool isUIStyledBgSupported();
CORVANE_EXPORT bool hasShadowBorder(const QString& themeClass);
CORVANE_EXPORT QString getCurrentSkinNameFromTheme();
CORVANE_EXPORT bool hasFundamentalStyleHint(const QWidget* widget);
// The application's font family in place of the skins' usual one, where the product wants that.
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

// The theme class of an object: its property "themeClassName" where the theme knows that class, else its own
// class name. The second form goes on to its base classes until the theme knows one, each name with the
// suffix appended; where it knows none, the last name tried comes back. The fallback stands for a null
// object.
CORVANE_EXPORT QString getObjectThemeClassName(const QObject* object, const QString& fallback = QString());
CORVANE_EXPORT QString findObjectThemeClassName(const QObject* object, const QString& fallback = QString(),
                                                const QString& suffix = QString());
// As the second form, but empty where the theme knows none.
QString knownThemeClassName(const QObject* object, const QString& suffix = QString());
// The property "themeClassName" alone.
QString ownThemeClassName(const QObject* object);
// As QObject::property() for one that the class doesn't declare. That function compares the name with all
// that it does declare first, and widgets ask many times at every painting.
QVariant dynamicProperty(const QObject* object, const char* name);
// Widgets on a clean surface have classes of their own, with this ending. The class in the form for the
// surface that the widget lies on, and the widget's own class there.
QString cleanSurfaceSuffix();
QString themeClassForSurface(const QString& themeClass, const QWidget* widget);
QString surfaceThemeClassName(const QWidget* widget);

} // namespace KDrawHelper
