#pragma once

#include "platform/Export.h"

#include <QString>

namespace krt::info {

// The product's version, its parts separated by "."; the one that the program gave, else the product file's.
CORVANE_EXPORT QString version();
CORVANE_EXPORT void setVersion(const QString& version);
// Names the build that made this library; at most 13 characters.
CORVANE_EXPORT QString buildId();
// The processor architecture: "x86_64".
CORVANE_EXPORT QString osArch();

} // namespace krt::info
