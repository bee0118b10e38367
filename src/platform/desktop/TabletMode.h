#pragma once

namespace platform {

// Whether the machine is folded to a tablet, as its own switch says. False without such a switch, and when
// the user may not read it.
bool isInTabletMode();

} // namespace platform
