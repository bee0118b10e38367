/*
 * Changes the look of the program by switching between skins. switchSkin finds and checks a skin,
 * reads its theme files after those of its base skins, replaces resource packs and icons, sets
 * style, palette and font, and then tells listeners. The loaders that do the work are held in
 * Private, together with the current skin, whether one has been shown yet and the result of the
 * last switch. The order of the steps matters, because icons use the theme's colours and the style
 * may request icons. Several methods do nothing or return an empty value here, and switchSkin
 * calls a few of them.
 */
#include "ui/theme/NuvoSkin.h"

#include "core/UsageEvents.h"
#include "platform/desktop/TitleBars.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "runtime/KxLoggerLite.h"
#include "ui/icons/IconFolders.h"
#include "ui/icons/KFullPathIconMgr.h"
#include "ui/theme/CurrentSkin.h"
#include "ui/theme/KFontLoader.h"
#include "ui/theme/KIconSearchPathParser.h"
#include "ui/theme/KResourceLoader.h"
#include "ui/theme/KThemeLoader.h"
#include "ui/theme/NuvoSkinPrivate.h"
#include "ui/theme/SkinPalette.h"

#include <QApplication>
#include <QFileInfo>
#include <QFontDatabase>
#include <QFontInfo>
#include <QGlyphRun>
#include <QRawFont>
#include <QTextLayout>

#include <private/qfont_p.h>

namespace {

constexpr int DefaultPointSize = 9;
constexpr int TextSize = 14; // of dialogs, in pixels

// Shared by all NuvoSkin objects. While it's null, switchSkin leaves the style alone and goes on
// as if the style had been set.
NuvoSkin::StyleSwitch theStyleSwitch = nullptr;

// Returns the family in which a font shows Latin letters. On a Chinese desktop, the font that stands in for a
// missing one can have none. Texts would then have no ellipsis, and a wrong height.
QString familyOfLetters(const QFont& font)
{
    const QRawFont found = QRawFont::fromFont(font);
    if (found.supportsCharacter('A'))
        return found.familyName();
    // Laying out one letter makes Qt choose a fallback font as it would for real text, and the
    // glyph run tells which one it took.
    QTextLayout letter(QStringLiteral("A"), font);
    letter.beginLayout();
    letter.createLine();
    letter.endLayout();
    const QList<QGlyphRun> glyphs = letter.glyphRuns();
    return glyphs.isEmpty() ? found.familyName() : glyphs.first().rawFont().familyName();
}

// Returns the first installed font of the interface language's list, in the size that its script needs.
QFont localisedDefaultFont()
{
    const QStringList families = krt::l10n::getString("GUI_FONT").split(',', Qt::SkipEmptyParts);
    for (const QString& family : families) {
        QFont font(family.trimmed(), DefaultPointSize);
        // Qt would otherwise use another font without telling, and the search would end at the
        // first name of the list.
        if (!font.exactMatch())
            continue;
        // The language can raise the size but not lower it: a minimum of 11 gives 11, and one of 8
        // gives 9.
        font.setPointSize(qMax(DefaultPointSize, krt::l10n::getInt("GUI_FONT_SIZE_MIN")));
        return font;
    }
    // The font's real name instead of "Sans", because documents and e-mails name it on other machines.
    return QFont(familyOfLetters(QFontDatabase::systemFont(QFontDatabase::GeneralFont)), DefaultPointSize);
}

QFont usualDefaultFont()
{
    QFont font(QStringLiteral("Microsoft YaHei"));
    font.setPixelSize(TextSize); // so that the first texts needn't load the font again
    const QString letters = familyOfLetters(font);
    if (letters != QFontInfo(font).family()) {
        QFont::insertSubstitution(font.family(), letters);
        QFontCache::instance()->clear(); // holds what was found without the substitution
    }
    font.setPointSize(DefaultPointSize);
    return font;
}

} // namespace

NuvoSkin::NuvoSkin(QObject* parent)
    : QObject(parent)
    , d(new Private)
{
    const krt::PerfMethodSpan span("NuvoSkin::NuvoSkin");
    KDrawHelper::attachSkin(this);
    d->iconPathParser = new KIconSearchPathParser(this);
    d->fontLoader = new KFontLoader(this);
    d->resourceLoader = new KResourceLoader(this);
    d->themeLoader = new KThemeLoader(this);
    d->fullPathIcons = new KFullPathIconMgr(this, this);
    d->resourceLoader->setResourceDuplicationCheck(krt::product::isQuillShelllessMode(false));
    d->themeLoader->setIconPathParser(d->iconPathParser);
    d->themeLoader->setFontLoader(d->fontLoader);
    // The queued connection delays skinChanged until control is back in the event loop. By then
    // switchSkin has normally finished, and getLastSkinSwitchResult gives the new result.
    connect(this, &NuvoSkin::inner_skinChanged, this, &NuvoSkin::skinChanged, Qt::QueuedConnection);
}

NuvoSkin::~NuvoSkin()
{
    KDrawHelper::detachSkin(this);
}

IKThememLoader* NuvoSkin::getTheme() const
{
    return d->themeLoader;
}

IKResourceLoader* NuvoSkin::getResourceLoader() const
{
    return d->resourceLoader;
}

KFullPathIconMgr* NuvoSkin::getFullPathIconMgr() const
{
    return d->fullPathIcons;
}

QIcon NuvoSkin::generatedThemeIcon(const QObject*, const QIcon& icon)
{
    return icon;
}

QIcon NuvoSkin::bindIconStyleColor(const QIcon& icon, const QString&)
{
    return icon;
}

QString NuvoSkin::findObjectIconThemeName(const QObject*)
{
    return QString();
}

QString NuvoSkin::findNonAreaIconThemeName(const QString&)
{
    return QString();
}

void NuvoSkin::regIconThemeArea(const QObject*, const QString&, bool) {}

void NuvoSkin::regNonAreaIconTheme(const QStringList&, const QString&, bool) {}

void NuvoSkin::regCleanSurfaceArea(const QObject*, const QString&) {}

bool NuvoSkin::checkOnCleanSurfaceArea(const QObject*) const
{
    return false;
}

void NuvoSkin::autoSaveSkinPath(const QString&, const QString&) {}

void NuvoSkin::requestHdpiResInfo(const QString&, QString&, QString&) const {}

bool NuvoSkin::isPngPriority(const QString&) const
{
    return false;
}

QString NuvoSkin::getSkinPath(const QString&)
{
    return QString();
}

void NuvoSkin::onAfterChangeSkin(const QString&, const QString&) {}

void NuvoSkin::updatePackages(const QString&, const NuvoSkinInfo&) {}

bool NuvoSkin::isSkinAccess(const QString&)
{
    return false;
}

void NuvoSkin::setupXml() {}

void NuvoSkin::onOnlineSkinUpdated() {}

// Clears the name and path but keeps xmlFile, which canSwitchTo compares with that of the next
// skin. With the name gone, a request for the same skin isn't taken as unchanged and loads it
// again.
void NuvoSkin::resetXml(bool clearHooksAndSubThemes)
{
    d->skinInfo.name.clear();
    d->skinInfo.path.clear();
    d->iconPathParser->reset();
    d->themeLoader->resetXml(clearHooksAndSubThemes);
    d->resourceLoader->resetIconLoader();
    d->fontLoader->reset();
    d->fullPathIcons->resetIconLoader();
}

void NuvoSkin::clearMainResourceDataAndCache()
{
    d->resourceLoader->term();
    d->resourceLoader->updateIconCachePaths({}, QString());
}

void NuvoSkin::saveUserCfg(const QString& path)
{
    d->themeLoader->saveUserCfg(path);
}

void NuvoSkin::restoreUserCfg(const QString& path)
{
    d->themeLoader->restoreUserCfg(path);
}

void NuvoSkin::removeUserCfg(const QString& path)
{
    d->themeLoader->clearUserCfg();
    d->themeLoader->saveUserCfg(path);
}

NuvoSkinInfo NuvoSkin::getSkinInfo() const
{
    return d->skinInfo;
}

const NuvoSkinInfo& NuvoSkin::defaultBaseSkinInfo() const
{
    return d->defaultBaseSkin;
}

void NuvoSkin::setDefaultBaseSkinInfo(const NuvoSkinInfo& info)
{
    d->defaultBaseSkin = info;
}

bool NuvoSkin::isDefaultBaseSkin(const NuvoSkinInfo& info) const
{
    return info.name == d->defaultBaseSkin.name;
}

void NuvoSkin::setOldVersionSkinInfo(const NuvoSkinInfo& info)
{
    d->oldVersionSkin = info;
}

const NuvrDiviveInfo& NuvoSkin::diviveInfo() const
{
    return d->diviveInfo;
}

void NuvoSkin::setDiviveInfo(const NuvrDiviveInfo& info)
{
    d->diviveInfo = info;
}

void NuvoSkin::addSearchPath(const QString& folder)
{
    if (!d->searchPaths.contains(folder))
        d->searchPaths.append(folder);
}

void NuvoSkin::removeSearchPath(const QString& folder)
{
    d->searchPaths.removeAll(folder);
}

void NuvoSkin::setSkinChangeSlot(const std::function<void()>& slot)
{
    d->skinChangeSlot = slot;
}

// Takes effect the next time a theme is read. Switching it on also rules out the prepared theme,
// because usePreparedTheme then returns false and the skin's own files are read.
void NuvoSkin::setStorePaletteName(bool store)
{
    d->storePaletteName = store;
}

bool NuvoSkin::needStorePaletteName() const
{
    return d->storePaletteName;
}

bool NuvoSkin::getLastSkinSwitchResult() const
{
    return d->lastSwitchResult;
}

void NuvoSkin::resetLastSkinSwitchResult()
{
    d->lastSwitchResult = false;
}

QFont NuvoSkin::getDefaultFont()
{
    static const QFont font = isSkinCenterV1() ? localisedDefaultFont() : usualDefaultFont();
    return font;
}

double NuvoSkin::fontScalingFactor() const
{
    if (d->fontScalingFactor > 1e-12)
        return d->fontScalingFactor;
    const QFont defaultFont = getDefaultFont();
    const QFont userFont = d->themeLoader->getFont("_GlobalUserStyle", "text", defaultFont);
    // Sizes are compared in the same unit, since QFont returns -1 for the unit that wasn't set.
    // For example, a user font of 12 points and a default font of 9 points give about 1.33.
    if (userFont.pixelSize() > 0 && defaultFont.pixelSize() > 0)
        return double(userFont.pixelSize()) / defaultFont.pixelSize();
    if (userFont.pointSizeF() > 0 && defaultFont.pointSizeF() > 0)
        return userFont.pointSizeF() / defaultFont.pointSizeF();
    return 1.0;
}

void NuvoSkin::setFontScalingFactor(const double& factor)
{
    // Zero and negative values are ignored, so once a factor is set, this method can't go back to
    // the one worked out from the fonts.
    if (factor <= 0 || factor == d->fontScalingFactor)
        return;
    d->fontScalingFactor = factor;
    updateFont();
}

void NuvoSkin::updateFont()
{
    // Before the first switch there is no skin's font to apply. switchSkin uses the factor later,
    // through applyFont.
    if (d->hasSwitched)
        SkinPalette::applyFont(d->fontLoader->font(), fontScalingFactor());
    Q_EMIT fontScalingFactorChanged();
}

void NuvoSkin::setStyleSwitch(StyleSwitch switchStyle)
{
    theStyleSwitch = switchStyle;
}

bool NuvoSkin::isSkinCenterV1()
{
    static const bool isFirstVersion = krt::kcmc::value("SkinCenter", "version") == "v1";
    return isFirstVersion;
}

void NuvoSkin::writeLog(const QString& message, bool warning, const QString& tag)
{
    if (message.isEmpty())
        return;
    const QByteArray component = tag.isEmpty() ? QByteArray("vuvizi") : tag.toUtf8();
    const QString line = "[KSkin]" + message;
    if (warning)
        KxLoggerLite::writeWarning(component, line);
    else
        KxLoggerLite::writeInfo(component, line);
}

// The return value is also kept for getLastSkinSwitchResult. False can mean that the skin was
// already shown, not just that something failed. With an empty name, canSwitchTo accepts whatever
// skin tryFindSkin returns, as long as its files fit.
bool NuvoSkin::switchSkin(const QString& skinName, bool force)
{
    const krt::PerfMethodSpan span("NuvoSkin::switchSkin");
    d->lastSwitchResult = false;
    if (skinName != d->pendingPluginSkin)
        d->pendingPluginSkin.clear();
    if (d->hasSwitched && !force && skinName == d->skinInfo.name) {
        writeLog(QString("switchSkin:%1, skinName no changed").arg(skinName));
        return false;
    }
    writeLog(QString("switchSkin:%1, forceMode:%2").arg(skinName, QString::number(int(force))));

    // Set just for this search. The searches for base skins, which setupThemeXml and
    // buildRccResource start later, find it empty.
    d->requestedSkin = skinName;
    NuvoSkinInfo found = tryFindSkin(skinName);
    d->requestedSkin.clear();
    found.componentName = d->defaultBaseSkin.componentName;
    // Up to here nothing of the current skin has been touched, so a refusal leaves it as it was.
    if (!canSwitchTo(found, skinName))
        return false;

    // Has to be copied now, because resetXml empties the name, and updatePackages and
    // onAfterChangeSkin need the old one.
    const QString oldSkinName = d->skinInfo.name;
    {
        const krt::PerfStepSpan setupSpan("NuvoSkin:switchSkin:setup");
        resetXml(false);
        d->fontLoader->setSkinPath(found.path);
        d->iconPathParser->setSkinPath(found.path);
        // Has to run before setUpIcons, which takes the icon colours and folders from what is read
        // here.
        setupThemeXml(found);
        // Before the style is set, because it may request icons immediately.
        replacePacks(found);
        updatePackages(oldSkinName, found);
        setUpIcons(found);
        // Before the new palette, because widgets ask for the skin's name when they get it.
        const NuvoSkinInfo before = d->skinInfo;
        d->skinInfo = found;
        // When the style changes, Qt reads the program's style sheets again, with the colours of the palette.
        if (d->hasSwitched)
            SkinPalette::applyToApplication();
        // Setting the property "UnSetApplicationStyle" on this object makes the switch leave the
        // style alone. If the style is refused, the method ends here: the font, the listeners and
        // the title bars aren't reached, and the result stays false.
        if (!property("UnSetApplicationStyle").toBool() && theStyleSwitch && !theStyleSwitch(found.style)) {
            writeLog(QString("switchSkin:%1, Failure").arg(found.name));
            d->skinInfo = before;
            return false;
        }
    }
    {
        const krt::PerfStepSpan fontSpan("NuvoSkin:switchSkin:afterSwitchStyle");
        d->fontLoader->setup();
        applyFont(skinName);
    }

    d->fullPathIcons->setupIconLoader();
    // Before the notifications below, so that standard widgets already have the new colours.
    SkinPalette::applyToApplication();
    // The first switch announces nothing, because hasSwitched is set further down. Listeners
    // connected directly to inner_skinChanged run before lastSwitchResult becomes true, unlike
    // those of the queued skinChanged.
    if (d->hasSwitched) {
        onAfterChangeSkin(oldSkinName, found.name);
        if (d->skinChangeSlot)
            d->skinChangeSlot();
        Q_EMIT inner_skinChanged();
    }
    const bool isDark = KDrawHelper::isDarkSkin();
    if (platform::setDarkTitleBars(isDark))
        writeLog(QString("windows title bar theme change Success, isDarkSkin : %1").arg(int(isDark)));

    d->lastSwitchResult = true;
    d->hasSwitched = true;
    writeLog(QString("switchSkin:%1, Success").arg(found.name));
    return true;
}

// Returns whether the skin can be shown. A program that already shows one keeps it if the new one doesn't
// match or isn't found.
bool NuvoSkin::canSwitchTo(const NuvoSkinInfo& found, const QString& skinName) const
{
    // A running program stays with skins of the same xmlFile. The first skin may have any, as
    // there is nothing yet to compare it with.
    if (d->hasSwitched && found.xmlFile != d->skinInfo.xmlFile) {
        writeLog(QString("switchSkin:%1, uiFile unMatch").arg(skinName));
        return false;
    }
    // tryFindSkin can return another skin than the one asked for. The first switch accepts that
    // one, and later switches refuse it, unless the name is empty.
    if (d->hasSwitched && found.name != skinName && !skinName.isEmpty()) {
        writeLog(QString("switchSkin:%1, skin notFound").arg(skinName));
        return false;
    }
    if (!QFileInfo::exists(found.colorXml)) {
        writeLog(QString("switchSkin:%1, Failure, there is no file \"%2\"").arg(found.name, found.colorXml),
                 true);
        return false;
    }
    return true;
}

void NuvoSkin::replacePacks(const NuvoSkinInfo& info)
{
    d->resourceLoader->setResourceBuilding(true);
    buildRccResource(info);
    d->resourceLoader->refreshResource();
    d->resourceLoader->setResourceBuilding(false);
}

// Searches the files of all icons again.
void NuvoSkin::setUpIcons(const NuvoSkinInfo& info)
{
    QHash<QString, QColor> colors;
    const QMap<QString, QColor> themeColors = d->themeLoader->getPropColorsMap("Icon");
    for (auto color = themeColors.begin(); color != themeColors.end(); ++color)
        colors.insert(color.key(), *color);
    d->resourceLoader->setIconColors(colors);

    QVector<KIconSearchPathParser::IconDir> folders = d->iconPathParser->iconSearchDirs().toVector();
    // The library's own icons come last, so that a skin can replace them.
    folders.append({IconFolders::Shipped, QStringLiteral("svg")});
    d->resourceLoader->setupIconLoader(folders, d->iconPathParser->relativeDirs(), isPngPriority(info.name));
    d->resourceLoader->updateIconCachePaths(getIconCachePaths(info), info.name);
}

void NuvoSkin::applyFont(const QString& skinName)
{
    const krt::PerfStepSpan span("NuvoSkin:switchSkin:appSetFont");
    const QFont font = d->fontLoader->font();
    if (font.bold() && font.italic()) {
        corvane::postUsageEvent("lumio_skin_font_fontset", {{"is_bold", "1"},
                                                            {"is_italic", "1"},
                                                            {"fontsize", QString::number(font.pointSizeF())},
                                                            {"position", "NuvoSkin switchSkin"}});
        writeLog(QString("switchSkin:%1, set font bold and italic").arg(skinName));
    }
    SkinPalette::applyFont(font, fontScalingFactor());
}

// Returns the base skins, beginning with the most basic. Replaces one that isn't found with the default base
// skin.
QVector<NuvoSkinInfo> NuvoSkin::baseSkins(const NuvoSkinInfo& info)
{
    QVector<NuvoSkinInfo> bases;
    // Ends a chain that leads back to itself. If A names B and B names A, the walk stops at the
    // second A, and the result is just B.
    QStringList walked = {info.name};
    QString baseName = info.baseSkin;
    while (!baseName.isEmpty() && !walked.contains(baseName)) {
        walked.append(baseName);
        const NuvoSkinInfo base = tryFindSkin(baseName);
        // The search returned a substitute. Both names are recorded, the missing one and the
        // substitute's, so that neither is followed twice. If the substitute is already in the
        // chain, or is the skin itself, the walk ends.
        if (base.name != baseName) {
            if (walked.contains(base.name))
                break;
            walked.append(base.name);
        }
        bases.prepend(base);
        baseName = base.baseSkin;
    }
    return bases;
}

void NuvoSkin::setupThemeXml(const NuvoSkinInfo& info)
{
    const QVector<NuvoSkinInfo> bases = baseSkins(info);
    // Done before the files are read, so that the replacements apply to the palettes of the base
    // skins too.
    registerPaletteOverrides(info);
    if (usePreparedTheme(bases, info))
        return;

    // Colours that refer to others are resolved with what has been read so far.
    const KDrawHelper::UpdateDrawHlpSkinScope scope(this);
    // Private elements and palette names are asked for with the skin itself, but not with its base
    // skins. A second colour file is read after the first, with the same folders and without
    // palette names.
    const auto load = [this](const NuvoSkinInfo& skin, bool loadPrivate, bool keepPaletteNames) {
        const QStringList folders = getThemeSearchPaths(skin);
        d->themeLoader->setupXml(skin.colorXml, folders, loadPrivate, keepPaletteNames);
        if (!skin.secondColorXml.isEmpty())
            d->themeLoader->setupXml(skin.secondColorXml, folders, loadPrivate, false);
    };
    // The most basic skin comes first, so that colours a skin refers to in its base skins are
    // known by the time it's read.
    for (const NuvoSkinInfo& base : bases)
        load(base, false, false);
    load(info, true, d->storePaletteName);
}

// Returns whether the theme that was made of the skin's files when the library was built can be used.
bool NuvoSkin::usePreparedTheme(const QVector<NuvoSkinInfo>& bases, const NuvoSkinInfo& info)
{
    // The prepared theme is passed over when palette names must be kept or the skin has a second
    // colour file, which isn't in the list below.
    if (d->storePaletteName || !info.secondColorXml.isEmpty())
        return false;
    QStringList files;
    for (const NuvoSkinInfo& base : bases)
        files.append(base.colorXml);
    files.append(info.colorXml);
    // For a skin "dark" whose file is "main.v2.xml", this gives "dark-main.v2", as
    // completeBaseName drops just the last suffix.
    const QString name = info.name + '-' + QFileInfo(info.colorXml).completeBaseName();
    return d->themeLoader->setupPrepared(krt::dirs::resources("themes/" + name), files,
                                         getThemeSearchPaths(info));
}

// Registers the palettes that a skin provides in place of those of its base skins.
void NuvoSkin::registerPaletteOverrides(const NuvoSkinInfo& info)
{
    // A text that isn't a number gives 0 and so turns the override off, as does an empty path.
    if (info.paletteOverride.toInt() <= 0 || info.path.isEmpty())
        return;
    const auto replace = [this](const QString& message, const QString& path) {
        const QString fileName = QFileInfo(path).fileName();
        // Registered under the file name without its folder, so the name alone ties the
        // replacement to the palette it replaces. Whether the file exists isn't checked here.
        d->themeLoader->setXmlOverridedFilePath(fileName, path);
        writeLog(message.arg(fileName, path));
    };
    replace("palette override info: %1, for: %2", info.path + "/palette.kuip");
    replace("theme-palette override info: %1, for: %2", info.path + "/theme-palette.kuip");
    replace(" component theme-palette override info: %1, for: %2",
            paletteFilePath(info.path, info.componentName));
}

void NuvoSkin::buildRccResource(const NuvoSkinInfo& info)
{
    const auto add = [this](const NuvoSkinInfo& skin) {
        d->resourceLoader->addResource(skin.rccFile, skin.path);
        d->resourceLoader->addResource(skin.rccSharedFile, skin.path);
    };
    // Packs are added from the skin towards the most basic one, the reverse of the order in
    // setupThemeXml. With A based on B and B on C, baseSkins gives C, B, and the packs are added
    // as A, B, C.
    add(info);
    const QVector<NuvoSkinInfo> bases = baseSkins(info);
    for (auto base = bases.crbegin(); base != bases.crend(); ++base) {
        add(*base);
        if (!base->hdpiRccFile.isEmpty())
            d->resourceLoader->addResource(base->hdpiRccFile,
                                           base->hdpiResPath.isEmpty() ? base->path : base->hdpiResPath);
    }
}

#include "moc_NuvoSkin.cpp"
