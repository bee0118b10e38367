/*
 * Loads packages that bring a theme file, resource packs and icons, and keeps them in step with
 * the current skin. addSubPackage() loads the theme first, then the packs for the skin and its
 * base skins, and last the list of icons to reload. The packs go through the shared plug-in
 * resource list, and each package notes its own so that they can be taken back. updatePackages()
 * must run after each change of the skin, to replace the packs of the old skin with those of the
 * new one.
 */
#include "ui/skin/KSkinPrivate.h"

#include "platform/PathInside.h"
#include "ui/skin/KSkinPluginResouce.h"
#include "ui/theme/IKResourceLoader.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/KIconSearchPathParser.h"
#include "ui/theme/KSubThemeLoader.h"

#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QSettings>

// Components with their own theme, resources and icons for each skin.

namespace {

constexpr int MostBases = 5;

// Returns the path of a skin's file in the package's resource folder, or an empty string. The names are from
// the package's files, so they are checked.
QString packageFile(const QString& folder, const QString& skinName, const QString& suffix)
{
    // For the skin "dark" and the suffix "data" this leads to dark/dark.data in the folder.
    const QString name = skinName + '.' + suffix;
    // The suffix can come from an info.ini too, so the whole file name is checked as well as the
    // skin's name.
    if (!platform::isPlainFileName(skinName) || !platform::isPlainFileName(name))
        return QString();
    const QString path = platform::pathInside(folder, skinName + '/' + name);
    return QFileInfo(path).isFile() ? path : QString();
}

QStringList svgFolders(const KIconSearchPathParser& parser)
{
    QStringList folders;
    for (const auto& [folder, type] : parser.iconSearchDirs()) {
        if (type.compare("svg", Qt::CaseInsensitive) == 0)
            folders.append(folder);
    }
    return folders;
}

} // namespace

bool KSkin::addSubPackage(const QString& packageName, const QString& dirPath, const QString& iconRoot)
{
    if (!platform::isPlainFileName(packageName) || dirPath.isEmpty()) {
        writeLog(QString("%1, failed adding sub package. packageName:%2 userId:%3 dirPath:%4")
                     .arg("KSkin::addSubPackage", packageName, d->userId, dirPath));
        return false;
    }
    const QString themePath = QString("%1/%2.kuip").arg(dirPath, packageName);
    const bool isLoaded = loadSubThemeResourceConfig(packageName, themePath);
    if (!isLoaded)
        writeLog(QString("%1, failed loading subTheme resource config. packageName:%2 userId:%3 path:%4")
                     .arg("KSkin::addSubPackage", packageName, d->userId, themePath));
    // Read even if the theme failed to load. The result of this function tells only about the
    // theme.
    loadIconFlushConfig(dirPath + "/icon_flush.json", iconRoot);
    return isLoaded;
}

bool KSkin::hasSubPackage(const QString& packageName) const
{
    return d->subPackages.contains(packageName);
}

bool KSkin::loadSubThemeResourceConfig(const QString& packageName, const QString& themePath)
{
    if (packageName.isEmpty() || !QFileInfo::exists(themePath))
        return false;
    // An earlier package of this name is replaced. If the new theme file doesn't exist, the
    // function has already returned and the earlier package stays.
    removeSubPackage(packageName);

    const QString skinName = getSkinInfo().name;
    KIconSearchPathParser iconFolders;
    SubPackageInfo package;
    package.themePath = themePath;
    package.theme.reset(new KSubThemeLoader);
    package.theme->setIconPathParser(&iconFolders);
    // Added first, because the theme's values can refer to its own classes.
    getTheme()->addSubTheme(package.theme, packageName);
    if (!package.theme->setup(themePath, skinName)) {
        // Only the theme has been added so far, so nothing else has to be undone.
        getTheme()->removeSubTheme(package.theme, packageName);
        writeLog(QString("KSkin::addSubPackage failed for theme loading. themePath:%1 skinName:%2 userId:%3")
                     .arg(themePath, skinName, d->userId));
        return false;
    }
    package.resourcePath =
        platform::pathInside(QFileInfo(themePath).absolutePath(), package.theme->relativeResourcePath());
    // A theme without a usable resource folder is still kept, for its classes alone.
    if (!package.resourcePath.isEmpty()) {
        addSubThemeResources(package, getSkinInfo());
        getResourceLoader()->addIconSubPackageDirs(packageName, svgFolders(iconFolders));
    }
    // The map holds a copy, so this comes after addSubThemeResources() has filled the list of
    // packs. removeSubPackage() takes back only what that list names.
    d->subPackages.insert(packageName, package);
    return true;
}

// Adds the resources for the skin or, if there are none, for its base skin. If files have the same name, Qt
// uses the one that was registered first.
bool KSkin::addSubThemeResources(SubPackageInfo& package, const NuvoSkinInfo& skin)
{
    for (const QString& name : {skin.name, skin.baseSkin}) {
        const QString pack = packageFile(package.resourcePath, name, "data");
        if (pack.isEmpty())
            continue;
        addSubThemeResource(package, pack);
        // The search starts from the skin whose pack was found. If "night" has no pack but its
        // base "dark" has one, the bases of "dark" follow.
        addSubThemeBaseResources(package, name);
        return true;
    }
    return false;
}

void KSkin::addSubThemeResource(SubPackageInfo& package, const QString& pack)
{
    // The path is split into file name and folder exactly as in removeSubThemeResources(). A pack
    // is removed only if both parts match.
    d->pluginResources->addPluginResource(QFileInfo(pack).fileName(), QFileInfo(pack).path());
    package.resources.append(pack);
}

// Adds the resources of the base skins, beginning with the nearest.
void KSkin::addSubThemeBaseResources(SubPackageInfo& package, const QString& skinName)
{
    const auto log = [&](const QString& message, const QString& what, bool isWarning) {
        writeLog(QString("%1: base sub res search for %2%3, userId:%4")
                     .arg("KSkin::addSubThemeBaseResources", skinName, message.arg(what), d->userId),
                 isWarning);
    };
    int bases = 0;
    for (QString name = skinName; bases <= MostBases; ++bases) {
        const QString description = packageFile(package.resourcePath, name, "info.ini");
        if (description.isEmpty())
            break;
        const QSettings info(description, QSettings::IniFormat);
        // The info.ini of one skin names the next base and also the suffix of that base's pack. If
        // night.info.ini has baseRelated=dark and no resSuffix, dark/dark.data is added, and the
        // next pass reads dark/dark.info.ini.
        name = info.value("baseRelated").toString();
        if (name.isEmpty())
            break;
        const QString suffix = info.value("resSuffix", "data").toString();
        const QString pack = packageFile(package.resourcePath, name, suffix);
        // Stops at a base that leads back to the first skin, or to a pack that this package has
        // added already. With a, b, c and b again, the second b is found in the list. Letter case
        // is ignored.
        if (name.compare(skinName, Qt::CaseInsensitive) == 0 ||
            package.resources.contains(pack, Qt::CaseInsensitive)) {
            log(" has circular dependency(%1)", name + '.' + suffix, true);
            break;
        }
        if (pack.isEmpty()) {
            log(" failed for non-existence(%1)", name + '.' + suffix, true);
            break;
        }
        addSubThemeResource(package, pack);
    }
    if (bases > MostBases)
        log(" reached max hierarchy(%1)", QString::number(MostBases), true);
    if (bases > 0)
        log(": found hierarchy of %1", QString::number(bases), false);
}

void KSkin::removeSubThemeResources(SubPackageInfo& package)
{
    // The list is emptied as it is read, so the package can be filled again and a second call does
    // nothing.
    for (const QString& pack : std::exchange(package.resources, {}))
        d->pluginResources->removePluginResource(QFileInfo(pack).fileName(), QFileInfo(pack).path());
}

bool KSkin::removeSubPackage(const QString& packageName)
{
    const auto package = d->subPackages.find(packageName);
    if (package == d->subPackages.end())
        return false;
    getResourceLoader()->removeIconSubPackageDirs(packageName);
    removeSubThemeResources(*package);
    getTheme()->removeSubTheme(package->theme, packageName);
    // Erased last, because the calls above still use the entry.
    d->subPackages.erase(package);
    return true;
}

void KSkin::updatePackages(const QString& oldSkinName, const NuvoSkinInfo& skin)
{
    // Done for all packages before followSkin(), which would otherwise register the old skin's
    // packs again. Only packs added from elsewhere are left in the list at that point.
    for (SubPackageInfo& package : d->subPackages)
        removeSubThemeResources(package);
    d->pluginResources->followSkin(skin.path);
    for (auto entry = d->subPackages.begin(); entry != d->subPackages.end(); ++entry) {
        SubPackageInfo& package = *entry;
        // A failure is only logged. The package stays in the map, so the next change of the skin
        // tries again.
        if (!package.theme->setup(package.themePath, skin.name))
            writeLog(QString("switchSkin for subPackage failed, themePath:%1 skinName:%2 userId:%3")
                         .arg(package.themePath, skin.name, d->userId));
        const bool isAdded = !package.resourcePath.isEmpty() && addSubThemeResources(package, skin);
        writeLog(QString("switchSkin for subPackage:%1 resPath:%2(%3) skinName:%4 lstSkinName:%5 userId:%6")
                     .arg(entry.key(), package.resourcePath, isAdded ? "added" : "failed", skin.name,
                          oldSkinName, d->userId));
    }
}

// Reads the list of icons that must be loaded from their files again.
bool KSkin::loadIconFlushConfig(const QString& configPath, const QString& iconRoot)
{
    QFile file(configPath);
    // A package needn't have this file, so its absence isn't logged. The failures below are.
    if (configPath.isEmpty() || iconRoot.isEmpty() || !file.exists())
        return false;
    const auto fail = [&](const QString& reason) {
        writeLog(QString("loadIconFlushConfig failed for%1. configPath:%2 userId:%3")
                     .arg(reason, configPath, d->userId));
        return false;
    };
    if (!file.open(QFile::ReadOnly))
        return fail(" file opening");
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(file.readAll(), &error);
    if (document.isNull())
        return fail(QString(": json error:%1(%2)").arg(error.errorString()).arg(error.error));
    if (!document.isObject())
        return fail(" invalid json doc");
    const QString version = document["version"].toString();
    // A version that isn't a JSON string, such as a bare number, also reads as empty and is
    // refused.
    if (version.isEmpty())
        return fail(" invalid version");
    if (!document["icon_flush"].isArray())
        return fail(" invalid json content");
    const QJsonArray items = document["icon_flush"].toArray();
    if (items.isEmpty())
        return fail(" empty content");

    const QString storage = document["storage_relative_path"].toString();
    // A storage path that isn't accepted is dropped, and iconRoot itself is used.
    const QString place = platform::leadsInside(storage) ? iconRoot + '/' + storage : iconRoot;
    QStringList keys;
    bool isDefaultNamed = false;
    for (const QJsonValue& item : items) {
        QString skinName = item["skin"].toString();
        // Only the first item without a skin name counts, and it stands for the default skin. The
        // flag is tested last, so an item without a list of names doesn't use up that turn.
        if (!item["names"].isArray() || (skinName.isEmpty() && std::exchange(isDefaultNamed, true)))
            continue;
        if (skinName.isEmpty())
            skinName = d->defaultSkinName;
        for (const QJsonValue& name : item["names"].toArray()) {
            // Only items that the loader accepts are listed in the log. The function returns true
            // even if it accepts none.
            if (getResourceLoader()->addIconFlushItem(name.toString(), skinName, version, place))
                keys.append(name.toString() + '|' + skinName);
        }
    }
    writeLog(QString("loadIconFlushConfig succeeded. configPath:%1 version:%2 storage:%3 keys:%4 userId:%5")
                 .arg(configPath, version, place, keys.join(','), d->userId));
    return true;
}

void KSkin::addPluginResource(const QString& resourceName, const QString& folder)
{
    // These packs belong to no package, so updatePackages() leaves them in the list and
    // followSkin() registers them again for the new skin.
    d->pluginResources->addPluginResource(resourceName, folder);
}

void KSkin::removePluginResource(const QString& resourceName, const QString& folder)
{
    d->pluginResources->removePluginResource(resourceName, folder);
}
