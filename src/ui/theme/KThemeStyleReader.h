#pragma once

#include "ui/theme/KThemeClass.h"

#include <QByteArray>

#include <optional>

namespace pugi {
class xml_node;
}

// Reads the properties of a style element into a class. Also stores the colours that an override file has
// replaced, which classes whose names end with "-Clean" use. Use one reader for all files of a load.
class KThemeStyleReader
{
public:
    struct Options
    {
        bool loadPrivate = false; // whether elements marked as private are read
        bool isOverride = false;  // whether the file replaces colours of other files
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
    // Returns the colour that the property named by `value` had before it was replaced.
    std::optional<QColor> replacedColor(const QString& value) const;
    QColor colorFromValue(const char* value);
    const KThemeName& propertyName(const char* name);

    QHash<QString, QColor> m_palette;
    QHash<QString, QColor> m_references; // colours of other properties, keyed by name as written
    // Names that were read, stored because all classes use the same few.
    QHash<QByteArray, KThemeName> m_names;
};
