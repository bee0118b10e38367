#include "platform/TitleBars.h"
#include "platform/krt/PerfSpan.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/KStyleLoader.h"
#include "ui/icons/KFullPathIconMgr.h"
#include "ui/theme/KFontLoader.h"
#include "ui/theme/KIconSearchPathParser.h"
#include "ui/theme/KResourceLoader.h"
#include "ui/theme/KThemeLoader.h"
#include "ui/theme/NuvoSkinPrivate.h"
#include "ui/theme/SkinPalette.h"

#include <QApplication>
#include <QFileInfo>

bool NuvoSkin::switchSkin(const QString& skinName, bool force)
{
    const krt::PerfMethodSpan span("NuvoSkin::switchSkin");
    d->lastSwitchResult = false;
    if (d->hasSwitched && !force && skinName == d->skinInfo.name) {
        writeLog(QString("switchSkin:%1, skinName no changed").arg(skinName));
        return false;
    }
    writeLog(QString("switchSkin:%1, forceMode:%2").arg(skinName, QString::number(int(force))));

    NuvoSkinInfo found = tryFindSkin(skinName);
    found.componentName = d->defaultBaseSkin.componentName;
    if (!canSwitchTo(found, skinName))
        return false;

    const QString oldSkinName = d->skinInfo.name;
    {
        const krt::PerfStepSpan setupSpan("NuvoSkin:switchSkin:setup");
        resetXml(false);
        d->fontLoader->setSkinPath(found.path);
        d->iconPathParser->setSkinPath(found.path);
        setupThemeXml(found);
        // The new style may ask for icons at once.
        setUpResources(found);
        if (!property("UnSetApplicationStyle").toBool() && !d->styleLoader->switchStyle(found.style)) {
            writeLog(QString("switchSkin:%1, Failure").arg(found.name));
            return false;
        }
    }
    {
        const krt::PerfStepSpan fontSpan("NuvoSkin:switchSkin:afterSwitchStyle");
        d->fontLoader->setup();
        applyFont(skinName);
    }

    d->skinInfo = found;
    d->fullPathIcons->setupIconLoader();
    // Everyone who is told below already sees standard widgets in the new colours.
    SkinPalette::applyToApplication();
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

// A process that shows a skin keeps it when the new one doesn't fit or isn't there.
bool NuvoSkin::canSwitchTo(const NuvoSkinInfo& found, const QString& skinName) const
{
    if (d->hasSwitched && found.xmlFile != d->skinInfo.xmlFile) {
        writeLog(QString("switchSkin:%1, uiFile unMatch").arg(skinName));
        return false;
    }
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

// Exchanges the packs, and then sets up the icons that lie in them.
void NuvoSkin::setUpResources(const NuvoSkinInfo& info)
{
    d->resourceLoader->setResourceBuilding(true);
    buildRccResource(info);
    d->resourceLoader->refreshResource();
    d->resourceLoader->setResourceBuilding(false);

    QHash<QString, QColor> colors;
    const QMap<QString, QColor> themeColors = d->themeLoader->getPropColorsMap("Icon");
    for (auto color = themeColors.begin(); color != themeColors.end(); ++color)
        colors.insert(color.key(), *color);
    d->resourceLoader->setIconColors(colors);
    d->resourceLoader->setupIconLoader(d->iconPathParser->iconSearchDirs().toVector(),
                                       d->iconPathParser->relativeDirs(), isPngPriority(info.name));
    d->resourceLoader->updateIconCachePaths(getIconCachePaths(info), info.name);
}

void NuvoSkin::applyFont(const QString& skinName)
{
    const krt::PerfStepSpan span("NuvoSkin:switchSkin:appSetFont");
    const QFont font = d->fontLoader->font();
    if (font.bold() && font.italic())
        writeLog(QString("switchSkin:%1, set font bold and italic").arg(skinName));
    SkinPalette::applyFont(font);
}

// From the most basic ancestor to the direct base. A base that isn't found is replaced by the default base
// skin.
QVector<NuvoSkinInfo> NuvoSkin::baseSkins(const NuvoSkinInfo& info)
{
    QVector<NuvoSkinInfo> bases;
    QStringList walked = {info.name};
    QString baseName = info.baseSkin;
    while (!baseName.isEmpty() && !walked.contains(baseName)) {
        walked.append(baseName);
        const NuvoSkinInfo base = tryFindSkin(baseName);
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
    registerPaletteOverrides(info);

    // Colours that refer to others resolve against what has been read so far.
    const KDrawHelper::UpdateDrawHlpSkinScope scope(this);
    const auto load = [this](const NuvoSkinInfo& skin, bool loadPrivate, bool keepPaletteNames) {
        const QStringList folders = getThemeSearchPaths(skin);
        d->themeLoader->setupXml(skin.colorXml, folders, loadPrivate, keepPaletteNames);
        if (!skin.secondColorXml.isEmpty())
            d->themeLoader->setupXml(skin.secondColorXml, folders, loadPrivate, false);
    };
    for (const NuvoSkinInfo& base : bases)
        load(base, false, false);
    load(info, true, d->storePaletteName);
}

// A skin can bring palettes of its own, which its base skins then take instead of theirs.
void NuvoSkin::registerPaletteOverrides(const NuvoSkinInfo& info)
{
    if (info.paletteOverride.toInt() <= 0 || info.path.isEmpty())
        return;
    const auto replace = [this](const QString& message, const QString& path) {
        const QString fileName = QFileInfo(path).fileName();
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
    add(info);
    const QVector<NuvoSkinInfo> bases = baseSkins(info);
    for (auto base = bases.crbegin(); base != bases.crend(); ++base) {
        add(*base);
        if (!base->hdpiRccFile.isEmpty())
            d->resourceLoader->addResource(base->hdpiRccFile,
                                           base->hdpiResPath.isEmpty() ? base->path : base->hdpiResPath);
    }
}
