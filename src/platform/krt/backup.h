#pragma once

#include "platform/Export.h"

#include <QString>

// Where the suite keeps copies of documents that were being edited.
namespace KBackupCenterHelper {

// The folder where programs put them now; the user may have chosen it.
CORVANE_EXPORT QString backupPath();
// The one where they go unless he has.
CORVANE_EXPORT QString defaultBackupPath();
// Whether the path is that of a copy in one of them.
CORVANE_EXPORT bool isBackupFileName(const QString& path);

} // namespace KBackupCenterHelper
