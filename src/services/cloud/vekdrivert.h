#pragma once

#include "platform/Export.h"

namespace vekdrivert {

// Returns whether the system supports the cloud drive. Some drivers that protect files are incompatible with
// it; the user's settings can name others. Determined once for each process.
CORVANE_EXPORT bool isSystemEnvCompatibleVekDrive();

} // namespace vekdrivert
