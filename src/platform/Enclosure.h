#pragma once

#include <QString>

namespace platform {

// Returns the type of the machine's case as its maker has recorded it, for example 3 for a desktop and 10 for
// a notebook, or 0 if it is unknown. `root` is the folder that contains the system's files.
int enclosureType(const QString& root = QString());

} // namespace platform
