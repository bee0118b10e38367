#pragma once

#include "platform/Export.h"

#include <QUrl>

namespace platform {

// Returns the address without its user, query and fragment, which can contain sessions. If the address is
// itself a document or a script, returns its scheme. Every address that is logged or reported must be passed
// through this function.
CORVANE_EXPORT QString addressForLog(const QUrl& address);

} // namespace platform
