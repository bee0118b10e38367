#pragma once

#include "platform/Export.h"

#include <QString>

// The folders in which the suite stores copies of documents that are being edited.
namespace KBackupCenterHelper {

// Returns the folder for new copies: the chosen one, or the default folder if that can't be written to.
CORVANE_EXPORT QString backupPath();
// Returns the folder that the user has chosen, even if it isn't available now, or else the default folder.
CORVANE_EXPORT QString chosenBackupPath();
// Returns the folder that is used unless the user has chosen another one.
CORVANE_EXPORT QString defaultBackupPath();
// Returns whether the path is a copy in one of the folders for copies.
CORVANE_EXPORT bool isBackupFileName(const QString& path);

} // namespace KBackupCenterHelper
