#pragma once

#include "platform/Export.h"

namespace platform {

// Whether the machine is folded to a tablet, as its own switch says. False without such a switch, and when
// the user may not read it.
CORVANE_EXPORT bool isInTabletMode();

} // namespace platform
