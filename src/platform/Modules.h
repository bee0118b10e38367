#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// Whether this process has loaded a library of this file name; nothing is loaded by asking.
CORVANE_EXPORT bool isLibraryLoaded(const QString& fileName);

// The name of the library or program that code or data at an address belongs to: "corvane" for this library.
CORVANE_EXPORT QString moduleNameOf(const void* address);

} // namespace platform
