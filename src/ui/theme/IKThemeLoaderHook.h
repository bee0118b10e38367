#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QFont>
#include <QGradient>
#include <QImage>
#include <QMap>
#include <QString>

// Provides theme values that precede the theme's. Install it with IKThememLoader::installHook(), which
// doesn't take ownership. Return "nothing" to leave a value to the theme: false, an invalid colour,
// QGradient::NoGradient, a null image, an empty string, the hint -1, or the given font.
class CORVANE_EXPORT IKThemeLoaderHook
{
public:
    virtual ~IKThemeLoaderHook();

    virtual bool hasThemeClass(const QString& themeClass) = 0;
    virtual QColor getColor(const QString& themeClass, const QString& property, const QColor& fallback) = 0;
    virtual QGradient getGradient(const QString& themeClass, const QString& property,
                                  const QGradient& fallback) = 0;
    virtual QImage getImage(const QString& themeClass, const QString& property, const QImage& fallback) = 0;
    virtual QString getImageHref(const QString& themeClass, const QString& property,
                                 const QString& fallback) = 0;
    virtual int getHint(const QString& themeClass, const QString& property, int fallback) = 0;
    virtual QFont getFont(const QString& themeClass, const QString& property, const QFont& fallback) = 0;

public: // Notifications of a lookup, whose return values are ignored
    virtual bool hasThemeImage(const QString& themeClass) = 0;
    virtual bool hasUserColor(const QString& themeClass, const QString& property) = 0;
    virtual QColor getUserColor(const QString& themeClass, const QString& property,
                                const QColor& fallback) = 0;
    virtual bool hasUserImageHref(const QString& themeClass, const QString& property) = 0;
    virtual QString getUserImageHref(const QString& themeClass, const QString& property,
                                     const QString& fallback) = 0;
    virtual bool hasUserHint(const QString& themeClass, const QString& property) = 0;
    virtual int getUserHint(const QString& themeClass, const QString& property, int fallback) = 0;
    virtual bool hasUserFont(const QString& themeClass, const QString& property) = 0;
    virtual QFont getUserFont(const QString& themeClass, const QString& property, const QFont& fallback) = 0;
    virtual void getIconThemeColor(const QString& name, const QColor& color) = 0;

public: // Maps, which are used only if the function above returns true
    virtual bool hasPropHintsMap(const QString& themeClass) = 0;
    virtual QMap<QString, int> getPropHintsMap(const QString& themeClass) = 0;
    virtual bool hasPropFontsMap(const QString& themeClass) = 0;
    virtual QMap<QString, QFont> getPropFontsMap(const QString& themeClass) = 0;
    virtual bool hasPropColorsMap(const QString& themeClass) = 0;
    virtual QMap<QString, QColor> getPropColorsMap(const QString& themeClass) = 0;
    virtual QMap<QString, QString> getPropPaletteNamesMap(const QString& themeClass) = 0;
};
