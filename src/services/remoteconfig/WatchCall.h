#pragma once

#include "platform/Export.h"

#include <QString>

class QObject;

namespace corvane {

// Tells a watch of the remote configuration: calls the member, which is named as SLOT() does, in its object's
// thread with as many of the numbers as it takes.
CORVANE_EXPORT void callWatch(QObject* receiver, const QString& member, qint64 projectId, qint64 id = 0);

} // namespace corvane
