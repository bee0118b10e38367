#pragma once

#include "platform/Export.h"

#include <QString>

class QObject;

namespace corvane {

// Calls a watch of the remote configuration. member is written as by SLOT(), is called on the receiver's
// thread and gets as many of the IDs as it has parameters.
CORVANE_EXPORT void callWatch(QObject* receiver, const QString& member, qint64 projectId, qint64 id = 0);

} // namespace corvane
