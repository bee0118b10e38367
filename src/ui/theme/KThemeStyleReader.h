#pragma once

#include "ui/theme/KThemeClass.h"

#include <QByteArray>

#include <optional>

namespace pugi {
class xml_node;
}

// Reads the properties of a style element into a class. One reader serves one load with all its files,
// because it remembers the colours that were read: under their value as written, and under a name of their
// own those that an override file replaced. Classes whose name ends with "-Clean" see the latter.
class KThemeStyleReader
{
public:
    struct Options
    {
        // Elements marked as private count.
        bool loadPrivate = false;
        // The file may replace colours that others have already given.
        bool isOverride = false;
    };

    void readProperties(KThemeClass& themeClass, const pugi::xml_node& style,
                        const QStringList& imageDirectories, const Options& options);

private:
    void readColor(KThemeClass& themeClass, const KThemeName& property, const pugi::xml_node& element,
                   bool isCleanClass, bool isOverride);
    void storeColor(KThemeClass& themeClass, const KThemeName& property, const KThemeColorItem& item);
    KThemeColorItem readColorItem(const pugi::xml_node& element, bool keepPaletteName);
    KThemeGradientItem readGradientItem(const pugi::xml_node& element);
    void rememberReplacedColor(const KThemeClass& themeClass, const KThemeName& property,
                               const QString& value);
    // The colour that the property named by the value had before it was replaced.
    std::optional<QColor> replacedColor(const QString& value) const;
    QColor colorFromValue(const char* value);
    const KThemeName& propertyName(const char* name);

    QHash<QString, QColor> m_palette;
    // The colours of other properties, by their names as written.
    QHash<QString, QColor> m_references;
    // Few names recur in every class.
    QHash<QByteArray, KThemeName> m_names;
};
