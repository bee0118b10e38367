#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

#include <QList>

// The plug-ins that are installed with the suite instead of being downloaded.
namespace setuplist {

// Returns the plug-ins that the installation lists for the running program. If each host has its own instance
// of a plug-in, the instance's name begins with the host's.
CORVANE_EXPORT QList<Attribute> fetchPluginAttrList();
// Returns the blacklisted plug-ins, which may not be downloaded. Only their installed copy is used, and only
// on request.
QList<Attribute> blacklistedPlugins();
CORVANE_EXPORT QStringList blacklistedNames();
// Returns the plug-ins that the product starts automatically, without the blacklisted ones.
QList<Attribute> productsOwnPlugins();

} // namespace setuplist

// Returns the running program's blacklist. Each entry is "name:type". Once the list isn't empty, it doesn't
// change until the process ends.
CORVANE_EXPORT QStringList readPluginsBlackList();
