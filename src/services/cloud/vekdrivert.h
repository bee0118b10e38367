#pragma once

#include "platform/Export.h"

namespace vekdrivert {

// Whether the system can host the cloud drive. Some drivers that protect files don't get along with it; the
// user's settings may name others. Looked up once a process.
CORVANE_EXPORT bool isSystemEnvCompatibleVekDrive();

} // namespace vekdrivert
