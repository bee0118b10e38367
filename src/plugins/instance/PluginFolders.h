#pragma once

#include "platform/Export.h"

#include <QStringList>

namespace corvane {

// Folders of plug-ins and of the lists that name them. The name is an application's; without one the running
// application's is taken.
enum PluginFolder {
    PluginFolder_ApplicationList = 0,
    PluginFolder_List = 1,
    PluginFolder_Pool = 2, // downloaded plug-ins, each version in a folder of its own
    PluginFolder_Data = 3,
    PluginFolder_Installed = 4, // installed with the suite
    PluginFolder_ChannelList = 9,
};

// An absolute path, empty for any other kind. With create the folder is made when it is missing.
CORVANE_EXPORT QString getPluginDirPath(int kind, bool create, const QString& name = QString());
// The part of it that follows the product's own folder.
CORVANE_EXPORT QString getPluginRelativeDir(int kind, const QString& name = QString());

} // namespace corvane

// These are empty when name or version can't name a folder: a path made of such a text could lead anywhere.
//
// The folder of one version of a plug-in: in the pool, or with isSetup where the suite installed it.
CORVANE_EXPORT QString versionStoragePath(const QString& name, const QString& version, bool isSetup);
// What belongs to an installed plug-in besides its libraries.
QString installedResourcePath(const QString& name);

// A library of a plug-in that the suite has installed, whether or not a list names it; empty when it isn't
// there. The one without a name is called like the plug-in.
QString installedLibrary(const QString& plugin, const QString& library = QString());

// Whether the suite has installed a plug-in's library, in its own folder or among the suite's.
CORVANE_EXPORT bool isSetupPluginDll(const QString& plugin);

// The versions of a plug-in that have been downloaded, whole or not, in no order.
CORVANE_EXPORT QStringList downloadedVersions(const QString& name);
