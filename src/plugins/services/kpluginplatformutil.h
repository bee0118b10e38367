#pragma once

#include "platform/Export.h"

#include <QString>

// Where plug-ins for this platform lie: on this machine and on the plug-in site.

enum class PluginPlatformPath {
    FrameworksAddons, // come with the program: code
    ResourcesAddons,  // and resources
    ListV3,           // lists of what there is, for this version of the program
    Pool,             // downloaded plug-ins
    Data,
};

namespace kpluginplatformutil {

// "win-x64" stands for this platform in folders, addresses and lists, which servers and programs share.
QString platformTag();
// "vek-win-x64": with the product in front.
CORVANE_EXPORT QString projectKey();

// The folder, made on request; empty for any other kind.
CORVANE_EXPORT QString getAbsolutePluginPlatformPath(const PluginPlatformPath& kind, bool create);

CORVANE_EXPORT QString getPlgxIndexIniSourceSitePath();
CORVANE_EXPORT QString getIdleIndexIniSourceSitePath();

CORVANE_EXPORT bool isForbidDispatchPluginPlatform();
// Whether plug-ins may be loaded without being installed.
CORVANE_EXPORT bool isSupportOnlinePlugin();

} // namespace kpluginplatformutil
