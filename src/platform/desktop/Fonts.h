#pragma once

namespace platform {

// Reads the list of the system's fonts, which the first text of a program would otherwise wait for.
// Thread-safe, but reads the environment.
void readFontList();

} // namespace platform
