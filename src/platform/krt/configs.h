#pragma once

#include "platform/Export.h"

#include <QString>

// Strings that a distributor of the product can change, such as its name and the address of its help.
namespace krt::configs {

// Returns a string of the product, or an empty string if there is none. `flags` is ignored, because there is
// only one source.
CORVANE_EXPORT QString getString(const QString& key, int flags = 0);

} // namespace krt::configs
