#pragma once

#include "ui/theme/KThemeLoaderPrivate.h"

namespace pugi {
class xml_node;
}

// Reads a theme file, with all that it imports, into the loader's classes. One reader serves one load.
class KThemeFileReader
{
public:
    KThemeFileReader(KThemeLoader::Private& theme, bool loadPrivate, bool keepPaletteNames);

    // False when the file itself can't be read. With a related name, the theme element that is meant for it
    // counts.
    bool read(const QString& file, const QString& relatedName = QString());

private:
    class PrecedingStyles;

    bool readFile(const QString& file, const QString& relatedName, bool isOverride);
    void readImports(const pugi::xml_node& root, const QString& file);
    void readImport(const QString& path, const QString& importingFile);
    // The theme elements to read, in this order: the chosen one comes after those that it builds on.
    std::vector<pugi::xml_node> chooseThemes(const pugi::xml_node& root, QString relatedName);
    void readStyles(const pugi::xml_node& theme, const QString& file, bool isOverride);
    void readStyle(const pugi::xml_node& style, const PrecedingStyles& preceding, const QString& file,
                   bool isOverride);
    void linkToBase(KThemeClass& themeClass, const pugi::xml_node& style, const PrecedingStyles& preceding,
                    const QString& file);
    void duplicate(KThemeClass& themeClass, const KThemeClass& base, const PrecedingStyles& preceding);
    void warnAboutCircle(const QString& themeClass, const QString& base, const QString& file) const;
    void readResource(const pugi::xml_node& resource);

    KThemeLoader::Private& m_theme;
    const bool m_loadPrivate;
    const bool m_keepPaletteNames;
    KThemeStyleReader m_styleReader;
    // The files that are being read, each imported by the one before.
    QStringList m_openFiles;
};
