#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QFont>
#include <QGradient>
#include <QImage>
#include <QMap>
#include <QString>

// Answers theme lookups before the theme does. A module implements it, installs it with
// IKThememLoader::installHook and keeps owning it; a hook whose owner let it go is skipped.
class CORVANE_EXPORT IKThemeLoaderHook
{
public:
    virtual ~IKThemeLoaderHook();

    // A lookup takes the hook's answer when it differs from "nothing": true, a valid colour, a real gradient,
    // an image that isn't null, a string that isn't empty, a hint other than -1, a font other than the
    // default given.
    virtual bool hasThemeClass(const QString& themeClass) = 0;
    virtual QColor getColor(const QString& themeClass, const QString& property, const QColor& fallback) = 0;
    virtual QGradient getGradient(const QString& themeClass, const QString& property,
                                  const QGradient& fallback) = 0;
    virtual QImage getImage(const QString& themeClass, const QString& property, const QImage& fallback) = 0;
    virtual QString getImageHref(const QString& themeClass, const QString& property,
                                 const QString& fallback) = 0;
    virtual int getHint(const QString& themeClass, const QString& property, int fallback) = 0;
    virtual QFont getFont(const QString& themeClass, const QString& property, const QFont& fallback) = 0;

    // These are told of the question; their answers don't change the theme's.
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

    // A map counts only when its has... operation answers true for the class.
    virtual bool hasPropHintsMap(const QString& themeClass) = 0;
    virtual QMap<QString, int> getPropHintsMap(const QString& themeClass) = 0;
    virtual bool hasPropFontsMap(const QString& themeClass) = 0;
    virtual QMap<QString, QFont> getPropFontsMap(const QString& themeClass) = 0;
    virtual bool hasPropColorsMap(const QString& themeClass) = 0;
    virtual QMap<QString, QColor> getPropColorsMap(const QString& themeClass) = 0;
    virtual QMap<QString, QString> getPropPaletteNamesMap(const QString& themeClass) = 0;
};
