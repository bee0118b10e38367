#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Registers the native objects that pages find by name with the JavaScript core, once per process. Call
// before the first browser is created. If the core isn't available yet, the next call tries again.
CORVANE_EXPORT void InitJSCoreService(const QString& name = QString());

} // namespace corvane
