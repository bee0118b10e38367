#pragma once

#include "platform/Export.h"

#include <QVariantMap>

// Information about this program for the pages of web dialogs and for hosts.

// Returns identifiers of the installation and the machine, the channel, the version and the program's name.
// The values are read by the first call.
CORVANE_EXPORT const QVariantMap& getAppInfo();

// Returns whether a user is signed in to the cloud service.
CORVANE_EXPORT bool userLogined();
// Returns the ID of the user who is signed in to the cloud service, or an empty string if nobody is.
CORVANE_EXPORT QString getUserId();

namespace corvane {

// Returns the information without identifiers, for pages of other sites.
CORVANE_PART_EXPORT QVariantMap withoutIdentifiers(QVariantMap information);

} // namespace corvane
