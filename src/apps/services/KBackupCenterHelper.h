#pragma once

#include "platform/krt/backup.h"

// Which copy belongs to which PDF document; "rcvr_pdf.ini" in the default backup folder says so. What isn't
// known is empty.
namespace KBackupCenterHelper {

// Copies used to lie in the cache of the PDF program. This is where the main backup folder has them.
CORVANE_EXPORT QString backupIdToBackFileName(const QString& path);
// A document may itself be a copy. This goes back to the first one; a path without a record is that already.
CORVANE_EXPORT QString getFirstOriginalFilePath(const QString& path);
// With inBackupFolder, the path may be that of a copy that has moved there.
CORVANE_EXPORT QString getPdfBackupFilePath(const QString& path, bool inBackupFolder, bool mustExist);
// With followChain only for copies, and back to what is none.
CORVANE_EXPORT QString getPdfOriginalFilePath(const QString& path, bool followChain);

} // namespace KBackupCenterHelper
