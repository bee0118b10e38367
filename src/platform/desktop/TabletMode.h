#pragma once

namespace platform {

// Returns whether the machine is folded to a tablet. If it has no switch for this or the user can't read it,
// returns false.
bool isInTabletMode();

} // namespace platform
