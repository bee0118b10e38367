#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QFont>
#include <QGradient>
#include <QImage>
#include <QList>
#include <QMap>
#include <QSharedPointer>
#include <QSize>
#include <QString>

class IKThemeLoaderHook;

// Provides the values of a theme by theme class and property name. Lookups search the installed hooks, the
// user's own changes, the sub-themes (the last added first), and finally the theme's class and its bases. If
// the value isn't found, they return fallback and set *found to false, unless found is null. GUI thread only.
class CORVANE_EXPORT IKThememLoader
{
public:
    virtual ~IKThememLoader();

    // Returns the colour of the property. `flag` is passed on to the sub-themes and doesn't change the
    // result.
    virtual QColor getColor(const QString& themeClass, const QString& property, const QColor& fallback,
                            bool* found = nullptr, bool flag = true) = 0;
    virtual QGradient getGradient(const QString& themeClass, const QString& property,
                                  const QGradient& fallback, bool* found = nullptr) const = 0;
    virtual QImage getImage(const QString& themeClass, const QString& property, const QImage& fallback,
                            bool* found = nullptr) = 0;
    virtual QImage getScaledImage(const QString& themeClass, const QString& property, const QSize& size,
                                  Qt::AspectRatioMode mode, const QImage& fallback,
                                  bool* found = nullptr) = 0;
    // Returns the path of the image's file.
    virtual QString getImageHref(const QString& themeClass, const QString& property, const QString& fallback,
                                 bool* found = nullptr) = 0;
    virtual int getHint(const QString& themeClass, const QString& property, int fallback,
                        bool* found = nullptr) = 0;
    // Returns the font of the property. If a state has no font, a more general one is used:
    // "text-hover-checked", "text-hover", "text". Values that the theme doesn't define are those of the
    // application's font, not of `fallback`.
    virtual QFont getFont(const QString& themeClass, const QString& property, const QFont& fallback,
                          bool* found = nullptr, bool ignoreGlobalUserStyle = false) = 0;
    virtual bool hasThemeClass(const QString& themeClass) = 0;
    virtual bool hasThemeImage(const QString& themeClass) = 0;

    // Returns the base colour. Some colours of the theme are defined relative to it.
    virtual QColor getBaseColor() const = 0;
    virtual void setBaseColor(const QColor& color) = 0;

public: // The user's own changes
    virtual bool hasUserImageHref(const QString& themeClass, const QString& property) = 0;
    virtual void setUserImageHref(const QString& themeClass, const QString& property,
                                  const QString& href) = 0;
    virtual QString getUserImageHref(const QString& themeClass, const QString& property,
                                     const QString& fallback) = 0;
    virtual void removeUserImageHref(const QString& themeClass, const QString& property) = 0;
    virtual bool hasUserHint(const QString& themeClass, const QString& property) = 0;
    virtual void setUserHint(const QString& themeClass, const QString& property, int value) = 0;
    virtual int getUserHint(const QString& themeClass, const QString& property, int fallback) = 0;
    virtual void removeUserHint(const QString& themeClass, const QString& property) = 0;
    virtual bool hasUserColor(const QString& themeClass, const QString& property) = 0;
    virtual void setUserColor(const QString& themeClass, const QString& property, const QColor& color) = 0;
    virtual QColor getUserColor(const QString& themeClass, const QString& property,
                                const QColor& fallback) = 0;
    virtual void removeUserColor(const QString& themeClass, const QString& property) = 0;
    virtual bool hasUserGradient(const QString& themeClass, const QString& property) = 0;
    // Takes ownership of `gradient`.
    virtual void setUserGradient(const QString& themeClass, const QString& property, QGradient* gradient) = 0;
    virtual QGradient getUserGradient(const QString& themeClass, const QString& property,
                                      const QGradient& fallback) = 0;
    virtual void removeUserGradient(const QString& themeClass, const QString& property) = 0;
    virtual bool hasUserFont(const QString& themeClass, const QString& property) = 0;
    virtual void setUserFont(const QString& themeClass, const QString& property, const QFont& font) = 0;
    virtual QFont getUserFont(const QString& themeClass, const QString& property, const QFont& fallback) = 0;
    virtual void removeUserFont(const QString& themeClass, const QString& property) = 0;
    virtual bool hasUserThemeClass(const QString& themeClass) = 0;
    virtual void removeUserThemeClass(const QString& themeClass) = 0;

    virtual QList<QColor> getIconThemeColor(const QString& name, const QColor& color) = 0;

public: // All values of a class and its bases, keyed by property name
    virtual QMap<QString, int> getPropHintsMap(const QString& themeClass) = 0;
    virtual QMap<QString, QFont> getPropFontsMap(const QString& themeClass) = 0;
    virtual QMap<QString, QColor> getPropColorsMap(const QString& themeClass) = 0;
    virtual QMap<QString, QString> getPropPaletteNamesMap(const QString& themeClass) = 0;

    virtual QString getRefBaseStyleClassName(const QString& themeClass) const = 0;
    // Returns themeClass if the theme defines values for it. Otherwise, returns the nearest base class with
    // values.
    virtual QString getRefEssenceStyleClassName(const QString& themeClass) const = 0;

    // Doesn't take ownership of `hook`. After the hook has been deleted, lookups ignore it.
    virtual void installHook(const QSharedPointer<IKThemeLoaderHook>& hook) = 0;
    virtual void removeHook(const QSharedPointer<IKThemeLoaderHook>& hook) = 0;
    // Doesn't take ownership of `theme`. After the theme has been deleted, lookups ignore it.
    virtual void addSubTheme(const QSharedPointer<IKThememLoader>& theme, const QString& name) = 0;
    virtual void removeSubTheme(const QSharedPointer<IKThememLoader>& theme, const QString& name) = 0;

    virtual void setDefaultFont(const QFont& font) = 0;
    virtual QFont getThemeFont() const = 0;
};
