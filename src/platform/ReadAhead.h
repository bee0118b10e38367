#pragma once

#include "platform/Export.h"

#include <QtGlobal>

namespace platform {

// Has the system read a part of an open file into its file cache, without waiting for it.
void startReadAhead(int fileHandle, qint64 offset, qint64 length);

// When the system started, in seconds since 1970. The file cache was empty then.
CORVANE_TEST_EXPORT qint64 bootTime();

} // namespace platform
