#pragma once

#include "ui/theme/KThemeClass.h"
#include "ui/theme/PreparedThemeFormat.h"

// A theme in a file that was made from theme files when the library was built. Programs needn't parse the
// theme files then. Classes are read when they are first looked up. Owned by the theme loader. GUI thread
// only.
class PreparedTheme
{
public:
    // Opens the theme at `path`. Returns null if it is damaged, was made from other theme files, or one of
    // these files or of their imports has changed since.
    static std::unique_ptr<PreparedTheme> open(const QString& path, const QStringList& themeFiles);

    // Returns the class, or null if the theme doesn't have it. Also adds the class and its bases to
    // `classes`.
    const KThemeClass* read(const KThemeName& name, KThemeClassMap& classes) const;
    void readAll(KThemeClassMap& classes) const;

    // Returns the theme files and their imports.
    QStringList sources() const;
    // Returns the "resource" element of the theme files, or an empty string if there is none.
    const char* resource() const { return text(m_header->resource); }

    // Sets the folders in which the classes find images that other theme files add.
    void setImageDirectories(const QStringList& directories) { m_imageDirectories = directories; }

private:
    explicit PreparedTheme(const QString& path);

    bool load();
    bool isSound() const;
    bool isMadeOf(const QStringList& themeFiles) const;
    bool isCurrent(const preparedtheme::Source& source) const;
    QString pathOf(const preparedtheme::Source& source) const;
    const KThemeClass* read(const preparedtheme::Class& stored, KThemeClassMap& classes) const;
    void readProperty(const preparedtheme::Property& property, KThemeClass& themeClass) const;
    const char* text(quint32 position) const { return m_heap + position; }

    const QString m_path;
    QByteArray m_content;
    const preparedtheme::Header* m_header = nullptr;
    const preparedtheme::Source* m_sources = nullptr;
    const preparedtheme::Class* m_classes = nullptr;
    const preparedtheme::Property* m_properties = nullptr;
    const char* m_heap = nullptr;
    const char* m_end = nullptr;
    QStringList m_imageDirectories;
};
