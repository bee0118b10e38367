#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Gives the JavaScript core the native objects that pages find by name, once a process; before the first
// browser is created. Tried again by the next caller while there is no core.
CORVANE_EXPORT void InitJSCoreService(const QString& name = QString());

} // namespace corvane
