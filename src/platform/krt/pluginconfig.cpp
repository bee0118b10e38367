/*
 * Finds a plug-in by looking for a folder with its name in "addons", either among the frameworks
 * or among the resources. Nothing is cached here, so each call asks the file system again.
 */
#include "platform/krt/pluginconfig.h"

#include "platform/PathInside.h"
#include "platform/krt/dirs.h"

#include <QFileInfo>

namespace krt::pluginconfig {

namespace {

QString installedFolder(const QString& addons, const QString& name)
{
    const QString folder = addons + '/' + name;
    // A name that leadsInside() refuses gives an empty string, even if such a folder exists.
    return platform::leadsInside(name) && QFileInfo(folder).isDir() ? folder : QString();
}

} // namespace

QString getPluginPath(const QString& name, const QString&)
{
    return installedFolder(dirs::frameworks("addons"), name);
}

QString getPluginResourcePath(const QString& name, const QString&)
{
    return installedFolder(dirs::resources("addons"), name);
}

bool hasPlugin(const QString& name, QString& path, const QString& host)
{
    // Overwritten in any case, so `path` is empty if the plug-in isn't installed.
    path = getPluginPath(name, host);
    return !path.isEmpty();
}

bool isPluginConfiged(const QString& name, const QString& host)
{
    return !getPluginPath(name, host).isEmpty();
}

} // namespace krt::pluginconfig
