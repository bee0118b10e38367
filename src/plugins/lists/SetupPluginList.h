#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

#include <QList>

// Plug-ins that come with the suite's installation instead of being downloaded.
namespace setuplist {

// Those that the installation lists for the running application; names of instances that belong to one host
// each begin with the host.
CORVANE_EXPORT QList<Attribute> fetchPluginAttrList();
// Those that may not be downloaded here: of these only the installed copy counts, and only on request.
QList<Attribute> blacklistedPlugins();
CORVANE_EXPORT QStringList blacklistedNames();
// Those that the product starts by itself, without the blacklisted ones.
QList<Attribute> productsOwnPlugins();

} // namespace setuplist

// The blacklist of the running application, "name:type" each. Once it has an entry it stays for the process.
CORVANE_EXPORT QStringList readPluginsBlackList();
