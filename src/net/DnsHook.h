#pragma once

#include "platform/Export.h"

// Turns on host name lookups through the network add-on. Call before creating the application object.
extern "C" {
CORVANE_EXPORT void _kdnshk_EnableDnsHook();
CORVANE_EXPORT void _kdnshk_EnableDetour();
}

namespace corvane {

// Turns off host name lookups through the network add-on. Called when the application ends.
void removeDnsHook();

} // namespace corvane
