/*
 * Reads theme files into the state of a KThemeLoader, which m_theme refers to. For a file,
 * readFile() first reads the imports, then the styles of the chosen theme elements from the most
 * basic to the most specific, and last the resource element. The order matters, because a new
 * class is linked to its base only if the base has been read already; otherwise the name goes to
 * pendingBases. m_theme also records imported files and related names, so that they aren't read
 * twice.
 */
#include "ui/theme/KThemeFileReader.h"

#include "platform/krt/PerfSpan.h"
#include "runtime/KxLoggerLite.h"
#include "ui/theme/CurrentSkin.h"
#include "ui/theme/KFontLoader.h"
#include "ui/theme/KIconColorLoader.h"
#include "ui/theme/KIconSearchPathParser.h"
#include "ui/theme/KThemeDocument.h"

#include <QDir>
#include <QFileInfo>

#include <pugixml.hpp>

#include <cstring>
#include <string_view>

namespace {

// The limits are far above those of any real theme. They stop the reading of a damaged one.
constexpr int MaximumImportDepth = 64;
// Limits three walks along a chain of bases: withBases(), the copying in duplicate() and the
// search in warnAboutCircle().
constexpr int MaximumDuplicatedBases = 20;
// Exceeding this only logs a warning, after the styles have been read.
constexpr int SuspiciousClassCount = 50000;

void warn(const QString& message)
{
    KxLoggerLite::writeWarning("vuvizi", QLatin1String("KAppTheme: XML: ") + message);
}

QString text(const pugi::xml_node& element, const char* attribute)
{
    return QString::fromUtf8(element.attribute(attribute).value());
}

// The theme element for a name, and the name of the theme that it is based on. If there is no such element,
// the name is the base that the file defines for all other names, or for those of dark skins.
struct RelatedTheme
{
    pugi::xml_node theme;
    QString base;
};

// A match, in upper or lower case, ends the search, so the defaults count only without one. If
// "blue" has no element, "*" is based on "light" and "*dark" on "night", the result is the base
// "night" for a dark skin and "light" for others.
RelatedTheme findRelatedTheme(const std::vector<pugi::xml_node>& themes, const QString& relatedName)
{
    QString baseForAll;
    QString baseForDark;
    for (const pugi::xml_node& theme : themes) {
        const QString name = text(theme, "relatedName");
        if (name.compare(relatedName, Qt::CaseInsensitive) == 0)
            return {theme, text(theme, "baseRelated")};
        if (baseForAll.isEmpty() && name == QLatin1String("*"))
            baseForAll = text(theme, "baseRelated");
        else if (baseForDark.isEmpty() && name == QLatin1String("*dark"))
            baseForDark = text(theme, "baseRelated");
    }
    return {pugi::xml_node(), !baseForDark.isEmpty() && KDrawHelper::isDarkSkin() ? baseForDark : baseForAll};
}

// Returns the child elements of that name up to the first sibling of another name.
std::vector<pugi::xml_node> run(const pugi::xml_node& parent, const char* name)
{
    std::vector<pugi::xml_node> elements;
    for (pugi::xml_node element = parent.child(name); element && std::strcmp(element.name(), name) == 0;
         element = element.next_sibling())
        elements.push_back(element);
    return elements;
}

} // namespace

// The style elements of a theme that were read so far, to find the elements of a class's bases.
class KThemeFileReader::PrecedingStyles
{
public:
    void add(const pugi::xml_node& style)
    {
        // The keys point into the document's own strings, so this object must not outlive the
        // document. The positions grow, which keeps each vector sorted for the binary search in
        // withBases().
        m_styles[style.attribute("class").value()].emplace_back(m_count++, style);
    }

    // Returns the nearest element of the class and, before it, those of its bases, beginning with the most
    // basic.
    std::vector<pugi::xml_node> withBases(std::string_view themeClass) const
    {
        std::vector<pugi::xml_node> chain;
        int before = m_count;
        // Each step searches only before the element found last, so a circle of bases can't repeat
        // an element. With A at 0, B based on A at 1, and A based on B at 2, a search for B takes
        // B at 1, then A at 0, and returns A, B.
        while (!themeClass.empty() && chain.size() < MaximumDuplicatedBases) {
            const auto entry = m_styles.find(themeClass);
            if (entry == m_styles.end())
                break;
            const std::vector<Position>& positions = entry->second;
            const auto next =
                std::lower_bound(positions.begin(), positions.end(), before,
                                 [](const Position& position, int limit) { return position.first < limit; });
            if (next == positions.begin())
                break;
            before = std::prev(next)->first;
            chain.push_back(std::prev(next)->second);
            themeClass = chain.back().attribute("base").value();
        }
        std::reverse(chain.begin(), chain.end());
        return chain;
    }

private:
    using Position = std::pair<int, pugi::xml_node>;

    std::unordered_map<std::string_view, std::vector<Position>> m_styles;
    int m_count = 0;
};

KThemeFileReader::KThemeFileReader(KThemeLoader::Private& theme, bool loadPrivate, bool keepPaletteNames)
    : m_theme(theme)
    , m_loadPrivate(loadPrivate)
    , m_keepPaletteNames(keepPaletteNames)
{}

bool KThemeFileReader::read(const QString& file, const QString& relatedName)
{
    finishPreparedTheme();
    m_theme.themeFiles.append(file);
    return readFile(file, relatedName, false);
}

// Reads the rest of a prepared theme, so that files can extend its classes.
void KThemeFileReader::finishPreparedTheme()
{
    if (!m_theme.prepared)
        return;
    m_theme.prepared->readAll(m_theme.classes);
    // The sources count as loaded from now on, so that an import of one of them doesn't read it
    // again.
    for (const QString& file : m_theme.prepared->sources())
        m_theme.loadedFiles.insert(file);
    m_theme.prepared.reset();
}

bool KThemeFileReader::readFile(const QString& file, const QString& relatedName, bool isOverride)
{
    pugi::xml_document document;
    if (!loadThemeDocument(file, document))
        return false;

    const krt::PerfMethodSpan span("KThemeLoader::setupXml");
    const pugi::xml_node root = document.document_element();
    m_openFiles.append(QDir::cleanPath(QFileInfo(file).absoluteFilePath()));
    // Must come before chooseThemes(), which adds to relatedNamesRead. Imported files are read
    // without a related name and add nothing there, so nested imports still work, while a later
    // read() skips imports once a name was added.
    if (m_theme.relatedNamesRead.isEmpty() && !m_theme.ignoreImports)
        readImports(root, file);
    for (const pugi::xml_node& theme : chooseThemes(root, relatedName))
        readStyles(theme, file, isOverride);
    if (const pugi::xml_node resource = root.child("resource"))
        readResource(resource);
    m_openFiles.removeLast();
    return true;
}

void KThemeFileReader::readImports(const pugi::xml_node& root, const QString& file)
{
    for (const pugi::xml_node& element : run(root, "import")) {
        const QString path = text(element, "path");
        if (!path.isEmpty())
            readImport(path, file);
    }
}

void KThemeFileReader::readImport(const QString& path, const QString& importingFile)
{
    const QFileInfo info(QFileInfo(importingFile).absoluteDir(), path);
    {
        const krt::PerfStepSpan span("KThemeLoader:setupXml:CheckExist");
        if (!info.exists())
            return warn(QLatin1String("file not exist:") + path);
    }
    const QString file = QDir::cleanPath(info.absoluteFilePath());
    if (m_openFiles.contains(file))
        warn(QLatin1String("file imports itself: ") + file);
    // This ends circles, since an imported file is inserted below before it is read.
    if (m_theme.loadedFiles.contains(file))
        return;
    // The file given to read() counts too, which leaves 63 nested imports. A refused file isn't
    // marked as loaded, so a shorter chain can still import it.
    if (m_openFiles.size() >= MaximumImportDepth)
        return warn(QLatin1String("imported too deep: ") + file);

    // Overrides are found by the lower-case file name alone, whatever the folder. The original is
    // read first, so that the override extends its classes.
    const QString overrideFile = m_theme.overrideFiles.value(info.fileName().toLower());
    m_theme.loadedFiles.insert(file);
    readFile(file, QString(), !overrideFile.isEmpty());
    if (!overrideFile.isEmpty()) {
        const QString absoluteOverride = QDir::cleanPath(QFileInfo(overrideFile).absoluteFilePath());
        m_theme.loadedFiles.insert(absoluteOverride);
        readFile(absoluteOverride, QString(), true);
    }
}

std::vector<pugi::xml_node> KThemeFileReader::chooseThemes(const pugi::xml_node& root, QString relatedName)
{
    const std::vector<pugi::xml_node> themes = run(root, "theme");
    std::vector<pugi::xml_node> chosen;
    QStringList& namesRead = m_theme.relatedNamesRead;
    // Follows the bases from the wanted theme to the most basic one. namesRead ends circles and
    // keeps a later call from reading a name again. If "blue" is based on "light", which has no
    // base, the loop collects blue, light and returns light, blue without the common theme.
    while (!relatedName.isEmpty() && !namesRead.contains(relatedName)) {
        namesRead.append(relatedName);
        const RelatedTheme related = findRelatedTheme(themes, relatedName);
        relatedName = related.base;
        if (related.theme) {
            chosen.push_back(related.theme);
            if (relatedName.isEmpty()) {
                std::reverse(chosen.begin(), chosen.end());
                return chosen;
            }
        }
    }
    // The common theme is the first one without a relatedName. Imported files use it, and so do
    // chains that end at a name without an element or at one already read.
    const auto common = std::find_if(themes.begin(), themes.end(), [](const pugi::xml_node& theme) {
        return !*theme.attribute("relatedName").value();
    });
    if (common != themes.end())
        chosen.push_back(*common);
    std::reverse(chosen.begin(), chosen.end());
    return chosen;
}

void KThemeFileReader::readStyles(const pugi::xml_node& theme, const QString& file, bool isOverride)
{
    PrecedingStyles preceding;
    int count = 0;
    for (pugi::xml_node style = theme.child("style"); style; style = style.next_sibling()) {
        if (style.type() != pugi::node_element)
            continue;
        readStyle(style, preceding, file, isOverride);
        // Only duplicate() uses these elements, and only if there are override files. Added after
        // readStyle(), so that a class doesn't find its own element.
        if (!m_theme.overrideFiles.isEmpty())
            preceding.add(style);
        ++count;
    }
    if (count > SuspiciousClassCount)
        warn(QStringLiteral("%1 classes in one file: %2").arg(count).arg(file));
}

void KThemeFileReader::readStyle(const pugi::xml_node& style, const PrecedingStyles& preceding,
                                 const QString& file, bool isOverride)
{
    const KThemeName name(text(style, "class"));
    // A class that exists already keeps its base and image directories. The new element only
    // supplies properties and possibly a userBase.
    const auto [entry, isNew] = m_theme.classes.try_emplace(name);
    KThemeClass& themeClass = entry->second;
    themeClass.keepPaletteNames = m_keepPaletteNames;
    if (isNew) {
        themeClass.name = name;
        themeClass.imageDirectories = m_theme.imageDirectories;
        linkToBase(themeClass, style, preceding, file);
    }
    m_styleReader.readProperties(themeClass, style, m_theme.imageDirectories, {m_loadPrivate, isOverride});
    if (!isNew) {
        const KThemeName base(text(style, "base"));
        if (!base.text.isEmpty() && findClass(m_theme.userClasses, base))
            themeClass.userBase = base;
    }
}

void KThemeFileReader::linkToBase(KThemeClass& themeClass, const pugi::xml_node& style,
                                  const PrecedingStyles& preceding, const QString& file)
{
    const KThemeName baseName(text(style, "base"));
    if (baseName.text.isEmpty() || baseName == themeClass.name)
        return;
    const KThemeClass* const base = findClass(m_theme.classes, baseName);
    if (!base) {
        // The base may follow later or be in another file. Until it is known, base stays null, and
        // a "duplicate" attribute copies nothing here.
        m_theme.pendingBases.insert(themeClass.name.text, baseName.text);
        return;
    }
    themeClass.base = base;
    warnAboutCircle(themeClass.name.text, baseName.text, file);
    if (std::strcmp(style.attribute("duplicate").value(), "true") == 0)
        duplicate(themeClass, *base, preceding);
}

void KThemeFileReader::duplicate(KThemeClass& themeClass, const KThemeClass& base,
                                 const PrecedingStyles& preceding)
{
    if (!m_theme.overrideFiles.isEmpty()) {
        const QByteArray baseName = base.name.text.toUtf8();
        // The merged base class may hold properties from other files. Reading the preceding
        // elements again takes only those of the current theme element, from the most basic to the
        // nearest.
        for (const pugi::xml_node& style : preceding.withBases(baseName.constData()))
            m_styleReader.readProperties(themeClass, style, {}, {});
        return;
    }
    int copied = 0;
    // copyStyleProperties() keeps what the class already has, so the source visited first wins.
    // Sources without properties count towards the limit too.
    m_theme.visitWithBases(&base, [&](const KThemeClass& source) {
        if (source.hasProperties())
            KShellThemeStyle::copyStyleProperties(themeClass, &source);
        return ++copied == MaximumDuplicatedBases;
    });
}

void KThemeFileReader::warnAboutCircle(const QString& themeClass, const QString& base,
                                       const QString& file) const
{
    // If B, based on A, is read before A, it waits in pendingBases. When A then arrives with the
    // base B, the search goes from B to A and so meets the new class itself.
    QString name = base;
    for (int step = 0; step < MaximumDuplicatedBases && !name.isEmpty(); ++step) {
        if (name == themeClass)
            return warn(QStringLiteral("class %1 is a base of its base %2: %3").arg(themeClass, base, file));
        name = m_theme.pendingBases.value(name);
    }
}

void KThemeFileReader::readResource(const pugi::xml_node& resource)
{
    // The last resource element read wins, even if it has no relativePath and so sets an empty
    // string.
    m_theme.relativeResourcePath = text(resource, "relativePath");
    if (m_theme.iconPathParser)
        m_theme.iconPathParser->setupXml(resource.child("icon"));
    // Unlike the icon path parser and the font loader, the colour loader isn't optional and must
    // exist before a file is read.
    m_theme.iconColorLoader->setupXml(resource.child("icon_set"));
    if (m_theme.fontLoader)
        m_theme.fontLoader->setupXml(resource.child("font"));
}
