#pragma once

#include "platform/Export.h"

// Whether the network add-on takes part in looking up names. A host calls _kdnshk_EnableDnsHook before it
// constructs the application object, which does the rest.
extern "C" {
CORVANE_EXPORT void _kdnshk_EnableDnsHook();
CORVANE_EXPORT void _kdnshk_EnableDetour();
}

namespace corvane {

// For the end of the application.
void removeDnsHook();

} // namespace corvane
