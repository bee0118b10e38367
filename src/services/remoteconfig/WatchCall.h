#pragma once

#include "platform/Export.h"

#include <QString>

class QObject;

namespace corvane {

// Calls a watch of the remote configuration on the receiver's thread. `member` is written as by SLOT(). It
// can have two parameters, for the two IDs, or fewer.
CORVANE_EXPORT void callWatch(QObject* receiver, const QString& member, qint64 projectId, qint64 id = 0);

} // namespace corvane
