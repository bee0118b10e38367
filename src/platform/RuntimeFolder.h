#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// The user's own folder for locks, sockets and shared memory names, with access for nobody else. Empty when
// no safe folder can be had; the reason goes to platform::report.
CORVANE_EXPORT QString runtimeFolder();

// A name as a file name of its own: characters that mean something in paths are written as numbers, long
// names are cut and told apart by a digest.
CORVANE_TEST_EXPORT QString fileNameFor(const QString& name);

} // namespace platform
