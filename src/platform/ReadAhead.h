#pragma once

#include "platform/Export.h"

#include <QtGlobal>

namespace platform {

// Starts reading a part of an open file into the system's file cache. Doesn't wait for it.
void startReadAhead(int fileHandle, qint64 offset, qint64 length);

// Returns when the system was started, in seconds since 1970. At that time, the file cache was empty.
CORVANE_TEST_EXPORT qint64 bootTime();

} // namespace platform
