#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// Whether this process has loaded a library of this file name; nothing is loaded by asking.
CORVANE_EXPORT bool isLibraryLoaded(const QString& fileName);

} // namespace platform
