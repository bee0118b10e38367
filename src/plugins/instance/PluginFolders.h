#pragma once

#include "platform/Export.h"

#include <QStringList>

namespace corvane {

// The folders of plug-ins and of plug-in lists.
enum PluginFolder {
    PluginFolder_ApplicationList = 0,
    PluginFolder_List = 1,
    PluginFolder_Pool = 2, // downloaded plug-ins, each version in its own folder
    PluginFolder_Data = 3,
    PluginFolder_Installed = 4, // plug-ins that are installed with the suite
    PluginFolder_ChannelList = 9,
};

// Returns the absolute path of a PluginFolder, or an empty string if `kind` is unknown. `name` is a program's
// name; by default it is the running program's. If `create` is true, creates a missing folder.
CORVANE_EXPORT QString getPluginDirPath(int kind, bool create, const QString& name = QString());
// Returns the part of getPluginDirPath() below the product's own folder.
CORVANE_EXPORT QString getPluginRelativeDir(int kind, const QString& name = QString());

} // namespace corvane

// Returns the folder of one version of a plug-in: among the downloaded ones or, with isSetup, where the suite
// has installed it. Returns an empty string if `name` or `version` isn't valid in a path, because such a path
// could lead anywhere.
CORVANE_EXPORT QString versionStoragePath(const QString& name, const QString& version, bool isSetup);
// Returns the folder with an installed plug-in's resources, or an empty string if `name` isn't valid in a
// path.
QString installedResourcePath(const QString& name);

// Returns the path of a library of a plug-in that the suite has installed, even if no list names the plug-in,
// or an empty string if it doesn't exist. By default, the library has the plug-in's name.
QString installedLibrary(const QString& plugin, const QString& library = QString());

// Returns whether the suite has installed the plug-in's library, in the plug-in's folder or in the suite's.
CORVANE_EXPORT bool isSetupPluginDll(const QString& plugin);

// Returns the versions of a plug-in that have been downloaded, including incomplete ones, in no particular
// order.
CORVANE_EXPORT QStringList downloadedVersions(const QString& name);
