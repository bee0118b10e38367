#pragma once

#include <cstddef>

namespace platform {

// Requests `size` bytes of heap memory from the system in one step. Without this, the system interrupts the
// program each time that it first writes to a page of memory. Main thread only.
void growHeap(std::size_t size);

} // namespace platform
