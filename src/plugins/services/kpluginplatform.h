#pragma once

#include "platform/Export.h"

#include <QString>

// Questions about a plug-in by its name, also about one of the installation that no list has. Any thread may
// ask.
namespace kpluginplatform {

// Whether what the plug-in depends on is there.
CORVANE_EXPORT bool isDependsSatisfied(const QString& pluginName);
CORVANE_EXPORT bool isSupportFeature(const QString& pluginName, const QString& feature);

} // namespace kpluginplatform
