#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// Returns the user's private folder for locks, sockets and names of shared memory. If there is no safe
// folder, returns an empty string and passes the reason to platform::report.
CORVANE_EXPORT QString runtimeFolder();

// Returns a file name for any string. Characters with a meaning in paths are written as numbers. Long names
// are shortened and get a digest, so that they stay different.
CORVANE_TEST_EXPORT QString fileNameFor(const QString& name);

} // namespace platform
