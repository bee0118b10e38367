#pragma once

#include "platform/Export.h"

#include <QString>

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

// The folder of one version of a plug-in: in the pool, or with isSetup where the suite installed it. Empty
// when name or version isn't one that a folder can have; a path made of such a text could lead anywhere.
CORVANE_EXPORT QString versionStoragePath(const QString& name, const QString& version, bool isSetup);
// Whether a text that came from a list can name a file or folder in the folder that it is meant for.
CORVANE_EXPORT bool isPlainFileName(const QString& name);
