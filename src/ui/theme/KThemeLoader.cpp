/*
 * Fills, saves and empties the data behind a theme loader. Classes come either from theme files,
 * which a KThemeFileReader reads into the private data, or from a prepared theme, whose classes
 * are added when a lookup first asks for them. Overriding paths have to be registered before a
 * theme is set up, because they belong to the file list that a prepared theme is opened and saved
 * with.
 */
#include "ui/theme/KThemeLoader.h"

#include "platform/krt/PerfSpan.h"
#include "ui/theme/KFontLoader.h"
#include "ui/theme/KIconColorLoader.h"
#include "ui/theme/KIconSearchPathParser.h"
#include "ui/theme/KThemeFileReader.h"
#include "ui/theme/KThemeLoaderPrivate.h"
#include "ui/theme/PreparedThemeWriter.h"

#include <QFileInfo>

#include <pugixml.hpp>

KThemeLoader::Private::Private(KThemeLoader* owner)
    : iconColorLoader(new KIconColorLoader(owner))
{}

KThemeLoader::KThemeLoader(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(this))
{
    const krt::PerfMethodSpan span("KThemeLoader::KThemeLoader");
}

// Defaulted here and not in the header, because the unique_ptr can only delete Private where that
// class is complete.
KThemeLoader::~KThemeLoader() = default;

bool KThemeLoader::setupXml(const QString& file, const QStringList& imageDirectories, bool loadPrivate,
                            bool keepPaletteNames)
{
    d->imageDirectories = imageDirectories;
    d->relativeResourcePath.clear();
    return KThemeFileReader(*d, loadPrivate, keepPaletteNames).read(file);
}

bool KThemeLoader::setupPrepared(const QString& path, const QStringList& files,
                                 const QStringList& imageDirectories)
{
    // Hooks, sub-themes and the user's values can change the colours that theme files refer to.
    if (d->prepared || !d->classes.empty() || !d->userClasses.empty() || !d->hooks.isEmpty() ||
        !d->subThemes.isEmpty() || d->ignoreImports)
        return false;
    // Lists the files in the same order as savePrepared(): theme files first, then the overriding
    // ones sorted by key. If opening fails, nothing has changed yet and the caller can still use
    // setupXml().
    d->prepared = PreparedTheme::open(path, files + d->overrideFiles.values());
    if (!d->prepared)
        return false;
    d->imageDirectories = imageDirectories;
    d->relativeResourcePath.clear();
    d->prepared->setImageDirectories(imageDirectories);
    pugi::xml_document resource;
    // A resource text that doesn't parse is skipped, and the prepared theme is used all the same.
    if (resource.load_string(d->prepared->resource()))
        KThemeFileReader(*d, false, false).readResource(resource.document_element());
    return true;
}

bool KThemeLoader::isPrepared() const
{
    return d->prepared != nullptr;
}

bool KThemeLoader::savePrepared(const QString& path, QString& error) const
{
    const QStringList given = d->themeFiles + d->overrideFiles.values();
    QStringList imported = d->loadedFiles.values();
    // The set has no defined order, so sorting gives the same list for the same files.
    imported.sort();
    for (const QString& file : given)
        imported.removeAll(file);
    if (!d->pendingBases.isEmpty()) {
        error = QStringLiteral("the base of %1 is missing").arg(d->pendingBases.begin().key());
        return false;
    }
    // The count tells where the imports begin: with 2 given and 3 imported files, the list has 5
    // entries and the first 2 are the given ones.
    return writePreparedTheme(path, d->classes, given + imported, given.size(), error);
}

bool KThemeLoader::setupThemeRelatedXml(const QString& file, const QString& relatedName)
{
    d->themeRelatedName = relatedName;
    d->relatedNamesRead.clear();
    d->imageDirectories.clear();
    d->relativeResourcePath.clear();
    return KThemeFileReader(*d, false, false).read(file, relatedName);
}

void KThemeLoader::resetXml(bool clearHooksAndSubThemes)
{
    d->loadedFiles.clear();
    d->overrideFiles.clear();
    d->pendingBases.clear();
    // If living or expired hooks or sub-themes stay in these lists, setupPrepared() refuses to
    // work after the reset too.
    if (clearHooksAndSubThemes) {
        d->hooks.clear();
        d->subThemes.clear();
    }
    d->classes.clear();
    d->prepared.reset();
    d->themeFiles.clear();
    d->userClasses.clear();
    setUserChangeStyle(false);
    d->iconColorLoader->reset();
}

void KThemeLoader::setXmlOverridedFilePath(const QString& fileName, const QString& overridePath)
{
    const QString key = fileName.toLower();
    // The key is in lower case, so Skin.xml and skin.xml share one entry. A path that doesn't
    // exist isn't stored, so a later call for the same name can still succeed.
    if (!key.isEmpty() && !overridePath.isEmpty() && !d->overrideFiles.contains(key) &&
        QFileInfo::exists(overridePath))
        d->overrideFiles.insert(key, overridePath);
}

QString KThemeLoader::getXmlOverridedFilePath(const QString& fileName) const
{
    return d->overrideFiles.value(fileName.toLower());
}

void KThemeLoader::setIgnoreImportFlag(bool ignore)
{
    d->ignoreImports = ignore;
}

bool KThemeLoader::needIgnoreImportFlag() const
{
    return d->ignoreImports;
}

void KThemeLoader::setIconPathParser(KIconSearchPathParser* parser)
{
    d->iconPathParser = parser;
}

void KThemeLoader::setFontLoader(KFontLoader* loader)
{
    d->fontLoader = loader;
}

QString KThemeLoader::relativeResourcePath() const
{
    return d->relativeResourcePath;
}

QString KThemeLoader::themeRelatedName() const
{
    return d->themeRelatedName;
}

void KThemeLoader::setDefaultFont(const QFont& font)
{
    // Without a font loader the font is dropped, not kept for a loader that is set later.
    if (d->fontLoader)
        d->fontLoader->setDefaultFont(font);
}

QFont KThemeLoader::getThemeFont() const
{
    return d->fontLoader ? d->fontLoader->font() : QFont();
}

QColor KThemeLoader::getBaseColor() const
{
    return d->baseColor;
}

void KThemeLoader::setBaseColor(const QColor& color)
{
    d->baseColor = color;
}

#include "moc_KThemeLoader.cpp"
