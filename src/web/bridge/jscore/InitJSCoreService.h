#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Registers with the JavaScript core the native objects that pages find by name. Does so only once in each
// process. Call before the first browser is created. If the core isn't available yet, the next call tries
// again.
CORVANE_EXPORT void InitJSCoreService(const QString& name = QString());

} // namespace corvane
