#pragma once

#include "platform/Export.h"

#include <QVariant>

// What the channel's servers are told about who asks.
namespace kpluginchannel {

// By these the servers choose instances of plug-ins. The machine's identifier may take that long when it is
// first asked for; once it is known, the fields stay as they are until the process ends. Before the user has
// agreed to the privacy protocol they name neither the machine nor the user.
CORVANE_EXPORT QVariantMap commonFields(int milliseconds = 0);
// Empty as long as nothing is known.
QString hardwareId(int milliseconds = 0);
// The channel's own.
CORVANE_EXPORT QString sdkVersion();
CORVANE_EXPORT QString clientVersion();
// The newest version of the product that was ever started here.
QString configuredVersion();

} // namespace kpluginchannel
