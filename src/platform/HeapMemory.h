#pragma once

#include <cstddef>

namespace platform {

// Gets memory for the heap from the system in one step, with its size in bytes. Otherwise, the system
// interrupts the program at each page that it writes for the first time. Main thread only.
void growHeap(std::size_t size);

} // namespace platform
