#include "ui/theme/NuvoSkinPrivate.h"

#include "core/PathHelpers.h"
#include "core/PluginFinder.h"
#include "platform/PathInside.h"
#include "ui/theme/SkinNames.h"

#include <QFileInfo>

#include <utility>

// Skins that come as plug-ins.

namespace {

// Where the newest copy of the plug-in is, if it brings a skin.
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
    // The first version of the skin centre leaves its skins with their plug-ins.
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
    // Who only asks for a skin, such as one that is built on it, doesn't want it shown.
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

// Does nothing when another skin has been chosen meanwhile.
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

// A newer version of a plug-in lies in a folder of its own.
bool NuvoSkin::hasMoved(const NuvoSkinInfo& info) const
{
    if (!corvane::isPathInAddonPool(info.path))
        return false;
    const QString folder = knownPluginFolder(info.name);
    return !folder.isEmpty() && folder != info.path;
}
