#include "plugins/manager/kpluginconfig.h"

#include "core/PathHelpers.h"
#include "platform/PathInside.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/manager/KPluginConfigProxyHandle.h"
#include "plugins/manager/KPluginManager.h"
#include "runtime/KxLoggerLite.h"

namespace kpluginconfig {

namespace {

// Returns whether to use the runtime library, which knows installed plug-ins only.
bool isOldInterfaceUsed(const char* function, const QString& pluginName, const QString& hostName)
{
    const bool isOld = KPluginConfigProxyHandle::instance().isUseOld();
    if (isPluginLogEnabled())
        KxLoggerLite::writeInfo("kpluginmgr",
                                QString("function: %1, info: use %2 interface, pluginName:%3, hostName:%4")
                                    .arg(function, isOld ? "old" : "new", pluginName, hostName));
    return isOld;
}

// Returns whether only the installed copy of a plug-in can exist. Most programs look for a plug-in while they
// start, and needn't load the add-on for that.
bool isInstalledOnly(const QString& pluginName)
{
    return platform::isPlainFileName(pluginName) && !KPluginConfigProxyHandle::instance().isReplaced() &&
           downloadedVersions(pluginName).isEmpty();
}

std::string hostOr(const QString& hostName)
{
    return (hostName.isEmpty() ? krt::appName() : hostName).toStdString();
}

} // namespace

QString getPluginPath(const QString& pluginName, const QString& hostName)
{
    if (isOldInterfaceUsed("kpluginconfig::getPluginPath", pluginName, hostName) ||
        isInstalledOnly(pluginName))
        return krt::pluginconfig::getPluginPath(pluginName);
    return KPluginConfigProxyHandle::instance().getPluginPath(hostOr(hostName), pluginName.toStdString(),
                                                              true);
}

QString getPluginResourcePath(const QString& pluginName, const QString& hostName)
{
    return KPluginConfigProxyHandle::instance().getPluginResourcePath(hostOr(hostName),
                                                                      pluginName.toStdString());
}

bool hasPlugin(const QString& pluginName, QString& folder, const QString& hostName)
{
    if (isOldInterfaceUsed("kpluginconfig::hasPlugin", pluginName, hostName) || isInstalledOnly(pluginName))
        return krt::pluginconfig::hasPlugin(pluginName, folder);
    return KPluginConfigProxyHandle::instance().hasPlugin(hostOr(hostName), pluginName.toStdString(), true,
                                                          folder);
}

bool isPluginConfiged(const QString& pluginName, const QString& hostName)
{
    if (isOldInterfaceUsed("kpluginconfig::isPluginConfiged", pluginName, hostName))
        return krt::pluginconfig::isPluginConfiged(pluginName);
    return KPluginConfigProxyHandle::instance().isPluginConfiged(hostOr(hostName), pluginName.toStdString(),
                                                                 true);
}

bool inPluginDownloadDir(const QString& path)
{
    return corvane::isPathInAddonPool(path);
}

} // namespace kpluginconfig
