#pragma once

#include "platform/Export.h"

#include <QString>

// The folders of plug-ins for this platform.
enum class PluginPlatformPath {
    FrameworksAddons, // libraries that are installed with the program
    ResourcesAddons,  // resources that are installed with the program
    ListV3,           // plug-in lists for this version of the program
    Pool,             // downloaded plug-ins
    Data,
};

namespace kpluginplatformutil {

// Returns this platform's name in folders, addresses and lists. It is "win-x64", which servers and programs
// share.
QString platformTag();
// Returns the product's and the platform's name, for example "vek-win-x64".
CORVANE_EXPORT QString projectKey();

// Returns the folder's path, or an empty string if `kind` is unknown. If `create` is true, creates a missing
// folder.
CORVANE_EXPORT QString getAbsolutePluginPlatformPath(const PluginPlatformPath& kind, bool create);

// Returns the path of the plug-in lists' index on the plug-in servers.
CORVANE_EXPORT QString getPlgxIndexIniSourceSitePath();
// Returns the path of the index for downloads while the user is idle, on the plug-in servers.
CORVANE_EXPORT QString getIdleIndexIniSourceSitePath();

// Returns whether the product doesn't use downloaded plug-ins.
CORVANE_EXPORT bool isForbidDispatchPluginPlatform();
// Returns whether plug-ins may be loaded without being installed.
CORVANE_EXPORT bool isSupportOnlinePlugin();

} // namespace kpluginplatformutil
