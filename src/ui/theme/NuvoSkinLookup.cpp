#include "platform/PathInside.h"
#include "ui/theme/NuvoSkinPrivate.h"

#include <QFileInfo>
#include <QSettings>

namespace {

// The keys of skin.ini and the members that they set.
const struct
{
    const char* key;
    QString NuvoSkinInfo::*field;
} SkinIniFields[] = {
    {"style", &NuvoSkinInfo::style},
    {"xmlFile", &NuvoSkinInfo::xmlFile},
    {"rccFile", &NuvoSkinInfo::rccFile},
    {"rccSharedFile", &NuvoSkinInfo::rccSharedFile},
    {"paletteOverride", &NuvoSkinInfo::paletteOverride},
    {"baseSkin", &NuvoSkinInfo::baseSkin},
};

QString themeFile(const QString& folder, const QString& application, bool mac)
{
    return folder + '/' + application + (mac ? "_mac.kuip" : ".kuip");
}

// Returns the name of the program's theme file in the skin's folder, and of its group in skin.ini. If the
// skin has no file for the program, that is the name of the suite.
QString nameInSkin(const QString& folder, const NuvrDiviveInfo& program)
{
    const auto hasFile = [&](const QString& name) {
        return QFileInfo::exists(themeFile(folder, name, false));
    };
    return !program.hostId.isEmpty() && !hasFile(program.appName) && hasFile(program.hostId)
               ? program.hostId
               : program.appName;
}

QStringList existing(const QStringList& folders)
{
    QStringList found;
    std::copy_if(folders.begin(), folders.end(), std::back_inserter(found),
                 [](const QString& folder) { return !folder.isEmpty() && QFileInfo::exists(folder); });
    return found;
}

} // namespace

bool NuvoSkin::genColorXmlPath(const QString& folder, bool mac, NuvoSkinInfo& info) const
{
    info.colorXml = themeFile(folder, d->diviveInfo.appName, mac);
    if (d->diviveInfo.hasSecondApp)
        info.secondColorXml = themeFile(folder, d->diviveInfo.secondAppName, mac);
    return true;
}

// Reads the application's own group, then the second application's. Values that are still empty are read from
// the common group.
void NuvoSkin::fillSkinInfoFromSkinIni(NuvoSkinInfo& info) const
{
    const QString file = info.path + "/skin.ini";
    if (!QFileInfo::exists(file)) {
        for (const auto& entry : SkinIniFields)
            info.*entry.field = d->oldVersionSkin.*entry.field;
        return;
    }

    const QSettings description(file, QSettings::IniFormat);
    const QStringList groups = description.childGroups();
    const auto readGroup = [&](const QString& group) {
        if (!groups.contains(group))
            return;
        for (const auto& entry : SkinIniFields)
            info.*entry.field = description.value(group + '/' + entry.key).toString();
    };
    readGroup(nameInSkin(info.path, d->diviveInfo));
    if (d->diviveInfo.hasSecondApp)
        readGroup(d->diviveInfo.secondAppName);
    for (const auto& entry : SkinIniFields) {
        QString& value = info.*entry.field;
        if (value.isEmpty())
            value = description.value(QString("common/") + entry.key).toString();
    }
}

QString NuvoSkin::paletteFilePath(const QString& folder, const QString& component)
{
    const QStringList components = {"vek", "plix", "vorn", "pdf"};
    const QString name = components.contains(component, Qt::CaseInsensitive) ? component : components.first();
    return folder + "/palette-" + name.toLower() + ".kuip";
}

QStringList NuvoSkin::getThemeSearchPaths(const NuvoSkinInfo& info)
{
    QStringList folders = {info.hdpiResPath, info.path};
    if (!info.path.isEmpty())
        folders.append(info.path + "/default/" + d->diviveInfo.appName);
    if (!info.baseSkin.isEmpty()) {
        const NuvoSkinInfo base = tryFindSkin(info.baseSkin);
        if (base.name == info.baseSkin)
            folders.append(base.path);
    }
    return existing(folders);
}

QStringList NuvoSkin::getIconCachePaths(const NuvoSkinInfo& info)
{
    return existing({info.hdpiResPath, info.path});
}

NuvoSkinInfo NuvoSkin::tryFindSkin(const QString& skinName)
{
    // Names also come from web pages, and are used as folder names.
    if (!skinName.isEmpty() && !platform::isPlainFileName(skinName))
        return d->defaultBaseSkin;
    const auto known = d->foundSkins.constFind(skinName);
    if (known != d->foundSkins.constEnd() && !hasMoved(*known))
        return *known;
    const NuvoSkinInfo info = tryFindSkinImpl(skinName);
    if (info.name == skinName)
        d->foundSkins.insert(skinName, info);
    return info;
}

NuvoSkinInfo NuvoSkin::tryFindSkinImpl(const QString& skinName)
{
    NuvoSkinInfo info;
    const bool isFound = skinName != d->defaultBaseSkin.name &&
                         (tryFindPluginSkin(skinName, info) || tryFindInstalledSkin(skinName, info) ||
                          tryFindHistroySkin(skinName, info));
    return isFound ? info : d->defaultBaseSkin;
}

bool NuvoSkin::tryFindInstalledSkin(const QString& skinName, NuvoSkinInfo& info) const
{
    return !skinName.isEmpty() &&
           std::any_of(d->searchPaths.begin(), d->searchPaths.end(), [&](const QString& folder) {
               return tryBuildSkin(skinName, folder + '/' + skinName, info);
           });
}

bool NuvoSkin::tryBuildSkin(const QString& skinName, const QString& folder, NuvoSkinInfo& info) const
{
    if (folder.isEmpty())
        return false;
    NuvoSkinInfo built;
    built.name = skinName;
    built.path = folder;
    genColorXmlPath(folder, false, built);
    built.colorXml = themeFile(folder, nameInSkin(folder, d->diviveInfo), false);
    if (!QFileInfo::exists(built.colorXml))
        return false;
    requestHdpiResInfo(skinName, built.hdpiResPath, built.hdpiRccFile);
    fillSkinInfoFromSkinIni(built);
    info = built;
    return true;
}

bool NuvoSkin::tryFindHistroySkin(const QString& skinName, NuvoSkinInfo& info)
{
    if (isSkinCenterV1() && !isSkinAccess(skinName))
        return false;
    return tryBuildSkin(skinName, getSkinPath(skinName), info);
}
