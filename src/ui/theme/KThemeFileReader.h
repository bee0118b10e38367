#pragma once

#include "ui/theme/KThemeLoaderPrivate.h"

namespace pugi {
class xml_node;
}

// Reads a theme file and its imports into the loader's classes. Use one reader for each load.
class KThemeFileReader
{
public:
    KThemeFileReader(KThemeLoader::Private& theme, bool loadPrivate, bool keepPaletteNames);

    // Reads the theme element that is meant for relatedName, or the default one. Returns false if the file
    // can't be read.
    bool read(const QString& file, const QString& relatedName = QString());
    void readResource(const pugi::xml_node& resource);

private:
    class PrecedingStyles;

    void finishPreparedTheme();
    bool readFile(const QString& file, const QString& relatedName, bool isOverride);
    void readImports(const pugi::xml_node& root, const QString& file);
    void readImport(const QString& path, const QString& importingFile);
    // Returns the theme elements in reading order: the chosen one follows those that it is based on.
    std::vector<pugi::xml_node> chooseThemes(const pugi::xml_node& root, QString relatedName);
    void readStyles(const pugi::xml_node& theme, const QString& file, bool isOverride);
    void readStyle(const pugi::xml_node& style, const PrecedingStyles& preceding, const QString& file,
                   bool isOverride);
    void linkToBase(KThemeClass& themeClass, const pugi::xml_node& style, const PrecedingStyles& preceding,
                    const QString& file);
    void duplicate(KThemeClass& themeClass, const KThemeClass& base, const PrecedingStyles& preceding);
    void warnAboutCircle(const QString& themeClass, const QString& base, const QString& file) const;

    KThemeLoader::Private& m_theme;
    const bool m_loadPrivate;
    const bool m_keepPaletteNames;
    KThemeStyleReader m_styleReader;
    // The files that are being read. Each is imported by the one before it.
    QStringList m_openFiles;
};
