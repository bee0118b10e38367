#include "ui/theme/NuvoSkinPrivate.h"

#include "platform/PathInside.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/kpluginconfig.h"
#include "ui/theme/SkinNames.h"

#include <QFileInfo>

#include <utility>

// Skins that come as plug-ins.

namespace {

// Where the newest copy of the plug-in is, if it brings a skin.
QString knownPluginFolder(const QString& skinName, bool skipIniCheck = false)
{
    QString folder;
    const bool isSkin = platform::isPlainFileName(skinName) &&
                        kpluginconfig::hasPlugin(skinName, folder, QString()) &&
                        (skipIniCheck || QFileInfo::exists(folder + "/skin.ini"));
    return isSkin ? folder : QString();
}

// Empty for a plug-in that begins to be downloaded.
QString loadedPluginFolder(KPlugin* plugin)
{
    if (!plugin)
        return QString();
    const bool isLoaded = plugin->load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto) == KPlugin::Loaded ||
                          plugin->load(KPlugin::Option_Default, KPlugin::Load_Auto) == KPlugin::Loaded;
    return isLoaded ? plugin->localPath() : QString();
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
    if (!known.isEmpty())
        return known;
    const KPluginManager* const plugins = KPluginManager::getInstance();
    return plugins ? loadedPluginFolder(plugins->getPlugin(skinName)) : QString();
}

QString NuvoSkin::getSkinPathPluginsEx(const QString& skinName)
{
    const QString known = knownPluginFolder(skinName);
    if (!known.isEmpty())
        return known;
    const KPluginManager* const plugins = KPluginManager::getInstance();
    if (!plugins || !platform::isPlainFileName(skinName))
        return QString();
    if (plugins->loaded())
        return loadedPluginFolder(plugins->getPlugin(skinName));
    // Who only asks for a skin, such as one that is built on it, doesn't want it shown.
    if (skinName == d->requestedSkin) {
        d->pendingPluginSkin = skinName;
        connect(plugins, &KPluginManager::loadFinished, this, &NuvoSkin::onPluginMgrLoaded,
                Qt::UniqueConnection);
    }
    return QString();
}

void NuvoSkin::onPluginMgrLoaded()
{
    const KPluginManager* const plugins = KPluginManager::getInstance();
    KPlugin* const plugin = plugins && !d->pendingPluginSkin.isEmpty() && plugins->loaded()
                                ? plugins->getPlugin(d->pendingPluginSkin)
                                : nullptr;
    if (!plugin)
        return;
    connect(plugin, &KPlugin::loadSuccess, this, &NuvoSkin::onPluginLoaded,
            Qt::ConnectionType(Qt::QueuedConnection | Qt::UniqueConnection));
    if (!loadedPluginFolder(plugin).isEmpty())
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
    if (!kpluginconfig::inPluginDownloadDir(info.path))
        return false;
    const QString folder = knownPluginFolder(info.name);
    return !folder.isEmpty() && folder != info.path;
}
