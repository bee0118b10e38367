#pragma once

namespace support {

#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
constexpr bool IsSanitized = true;
#else
constexpr bool IsSanitized = false;
#endif

// The factor by which tests may be slower with a sanitiser.
constexpr int Slowdown = IsSanitized ? 10 : 1;

} // namespace support
