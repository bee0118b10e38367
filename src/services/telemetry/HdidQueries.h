#pragma once

#include "platform/Export.h"

// Copies the first version of the device ID to `buffer`, for other components of the suite. Writes 32
// hexadecimal digits and a zero, truncated to `size`, and returns 1. If there is no ID, returns 0 and leaves
// `buffer` unchanged. The first call on a machine can take up to 5 s.
CORVANE_EXPORT int hdid1QueryToBuffer(wchar_t* buffer, unsigned size);
// Copies the third version of the device ID, or the second one if the settings select it.
CORVANE_EXPORT int hdid2QueryToBuffer(wchar_t* buffer, unsigned size);
// Copies the third version of the device ID, like hdid1QueryToBuffer().
CORVANE_EXPORT int hdidQueryToBuffer(wchar_t* buffer, unsigned size);
