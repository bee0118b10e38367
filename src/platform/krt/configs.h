#pragma once

#include "platform/Export.h"

#include <QString>

// Texts that whoever distributes the product may have changed, such as its name and the address of its help.
namespace krt::configs {

// Empty when the product has no such text. There is one source of texts here, so the flags that choose among
// several play no part.
CORVANE_EXPORT QString getString(const QString& key, int flags = 0);

} // namespace krt::configs
