#pragma once

#include "platform/Export.h"

#include <QVariant>

// The facts about machine, program and user that requests to the channel's servers contain.
namespace kpluginchannel {

// Returns the fields by which the servers choose instances of plug-ins. Waits up to the given number of
// milliseconds for the machine's ID if it isn't known yet. Once it is known, the fields don't change until
// the process ends. Until the user has agreed to the privacy protocol, they identify neither the machine nor
// the user.
CORVANE_EXPORT QVariantMap commonFields(int milliseconds = 0);
// Returns the machine's ID, or an empty string if it isn't known after the given number of milliseconds.
QString hardwareId(int milliseconds = 0);
// Returns the version of the plug-in channel itself.
CORVANE_EXPORT QString sdkVersion();
CORVANE_EXPORT QString clientVersion();
// Returns the newest version of the product that has ever been started on this machine.
QString configuredVersion();

} // namespace kpluginchannel
