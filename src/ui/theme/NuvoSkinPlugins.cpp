#include "ui/theme/NuvoSkinPrivate.h"

#include "core/PathHelpers.h"
#include "core/PluginFinder.h"
#include "platform/PathInside.h"
#include "ui/theme/SkinNames.h"

#include <QFileInfo>

#include <utility>

// Skins that are provided by plug-ins.

namespace {

// Returns the folder of the plug-in's copy, or an empty string if it has no skin.
QString knownPluginFolder(const QString& skinName, bool skipIniCheck = false)
{
    const QString folder =
        platform::isPlainFileName(skinName) ? corvane::pluginFinder().folder(skinName) : QString();
    const bool isSkin = !folder.isEmpty() && (skipIniCheck || QFileInfo::exists(folder + "/skin.ini"));
    return isSkin ? folder : QString();
}

} // namespace

bool NuvoSkin::tryFindPluginSkin(const QString& skinName, NuvoSkinInfo& info)
{
    return !skinName.isEmpty() &&
           tryBuildSkin(skinName,
                        isSkinCenterV1() ? getSkinPathPluginsEx(skinName)
                                         : getSkinPathInPlugins(skinName, false, false),
                        info);
}

QString NuvoSkin::getSkinPathInPlugins(const QString& skinName, bool checkExists, bool skipIniCheck)
{
    if (!platform::isPlainFileName(skinName))
        return QString();
    // The first version of the skin centre leaves downloaded skins in their plug-ins' folders.
    if (!isSkinCenterV1()) {
        const QString path = corvane::downloadedSkinFolder(skinName);
        if (!checkExists || QFileInfo::exists(path))
            return path;
    }
    return findPluginSkinPath(skinName, skipIniCheck);
}

QString NuvoSkin::findPluginSkinPath(const QString& skinName, bool skipIniCheck)
{
    const QString known = knownPluginFolder(skinName, skipIniCheck);
    return known.isEmpty() ? corvane::pluginFinder().load(skinName) : known;
}

QString NuvoSkin::getSkinPathPluginsEx(const QString& skinName)
{
    const QString known = knownPluginFolder(skinName);
    if (!known.isEmpty())
        return known;
    if (!platform::isPlainFileName(skinName))
        return QString();
    const corvane::PluginFinder& plugins = corvane::pluginFinder();
    if (plugins.areListed())
        return plugins.load(skinName);
    // Only the skin that is being switched to is shown later, not one that is just looked up, such as a base
    // skin.
    if (skinName == d->requestedSkin && skinName != d->pendingPluginSkin &&
        plugins.whenListed(this, [this] { onPluginMgrLoaded(); }))
        d->pendingPluginSkin = skinName;
    return QString();
}

void NuvoSkin::onPluginMgrLoaded()
{
    if (!d->pendingPluginSkin.isEmpty() &&
        !corvane::pluginFinder().load(d->pendingPluginSkin, this, [this] { onPluginLoaded(); }).isEmpty())
        onPluginLoaded();
}

// Shows the skin, unless another one has been chosen in the meantime.
void NuvoSkin::onPluginLoaded()
{
    const QString skinName = std::exchange(d->pendingPluginSkin, QString());
    if (skinName.isEmpty())
        return;
    d->foundSkins.remove(skinName);
    if (!switchSkin(skinName, true))
        return;
    const NuvoSkinInfo info = tryFindSkin(skinName);
    if (info.name == skinName)
        autoSaveSkinPath(skinName, info.path);
}

// Returns whether the skin's plug-in has a newer version, which is in another folder.
bool NuvoSkin::hasMoved(const NuvoSkinInfo& info) const
{
    if (!corvane::isPathInAddonPool(info.path))
        return false;
    const QString folder = knownPluginFolder(info.name);
    return !folder.isEmpty() && folder != info.path;
}
