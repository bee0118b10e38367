#include "plugins/services/kpluginplatform.h"

#include "core/PathHelpers.h"
#include "platform/krt/dirs.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/KPluginAbilityProvider.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/manager/KPluginManager.h"
#include "runtime/FunctionLog.h"

#include <QFileInfo>
#include <QMap>
#include <QSharedPointer>

#include <mutex>

namespace {

const FunctionLog platformLog("kpluginmgr", "kpluginplatform::");

// Returns the object with the plug-in's features, which is stored because it reads its file only once.
QSharedPointer<KPluginAbilityProvider> providerOf(const QString& name, const QString& folder)
{
    static std::mutex mutex;
    static QMap<QString, QSharedPointer<KPluginAbilityProvider>> providers;
    const std::lock_guard lock(mutex);
    QSharedPointer<KPluginAbilityProvider>& provider = providers[name];
    if (!provider)
        provider.reset(new KPluginAbilityProvider(name, folder));
    return provider;
}

} // namespace

namespace kpluginplatform {

bool isDependsSatisfied(const QString& pluginName)
{
    platformLog.info(__func__, "check dependsSatisfied: " + pluginName);
    const KPluginManager* const manager = KPluginManager::getInstance();
    if (!manager) {
        platformLog.warning(__func__, "KPluginManager::getInstance is not null");
        return false;
    }
    if (const KPlugin* const plugin = manager->getPlugin(pluginName))
        return plugin->isDependsSatisfied();
    platformLog.warning(__func__, "plugin is not null");
    return isSetupPluginDll(pluginName);
}

bool isSupportFeature(const QString& pluginName, const QString& feature)
{
    const KPluginManager* const manager = KPluginManager::getInstance();
    if (!manager) {
        platformLog.warning(__func__, "KPluginManager::getInstance is not null");
        return false;
    }
    if (const KPlugin* const plugin = manager->getPlugin(pluginName))
        return plugin->isSupportFeature(feature);
    platformLog.warning(__func__, "plugin is not null");
    if (!isSetupPluginDll(pluginName)) {
        platformLog.warning(__func__, "plugin is not setupPlugin");
        return false;
    }
    const QString folder = krt::dirs::frameworks("addons/" + pluginName);
    const QString file = folder + "/plugin-provider.json";
    if (!corvane::isValidAbsolutePath(file)) {
        platformLog.warning(__func__, "pluginProviderFilePath is not illegal: " + file);
        return false;
    }
    if (!QFileInfo(file).isFile()) {
        platformLog.warning(__func__, "pluginProviderFilePath is not existed: " + file);
        return false;
    }
    return providerOf(pluginName, folder)->isSupportFeature(feature);
}

} // namespace kpluginplatform
