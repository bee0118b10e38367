#pragma once

#include "platform/Export.h"

// The machine's identifiers for other parts of the suite, 32 hexadecimal digits. Each function copies one,
// with a zero and cut to the buffer's size, and answers 1; 0, with the buffer as it was, when there is none.
// The first call on a machine may take up to 5 s, later ones read a setting.

CORVANE_EXPORT int hdid1QueryToBuffer(wchar_t* buffer, unsigned size);
// The third generation, unless the settings ask for the second.
CORVANE_EXPORT int hdid2QueryToBuffer(wchar_t* buffer, unsigned size);
CORVANE_EXPORT int hdidQueryToBuffer(wchar_t* buffer, unsigned size);
