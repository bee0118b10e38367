#pragma once

#include "platform/Export.h"

#include <QString>

// Checks plug-ins by name, including installed ones that aren't in a plug-in list. Thread-safe.
namespace kpluginplatform {

// Returns whether the plug-in's dependencies are available.
CORVANE_EXPORT bool isDependsSatisfied(const QString& pluginName);
CORVANE_EXPORT bool isSupportFeature(const QString& pluginName, const QString& feature);

} // namespace kpluginplatform
