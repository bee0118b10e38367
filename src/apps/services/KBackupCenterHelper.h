#pragma once

#include "platform/krt/backup.h"

// Finds the backup copies of PDF documents, and the original documents of such copies. The file
// "rcvr_pdf.ini" in the default backup folder lists them. The functions return an empty string if there is no
// entry.
namespace KBackupCenterHelper {

// Returns the path of a copy in the main backup folder. Older versions stored copies in the cache of the PDF
// program.
CORVANE_EXPORT QString backupIdToBackFileName(const QString& path);
// Returns the original document of a copy, even if that is a copy of a copy. Returns `path` itself if it has
// no entry.
CORVANE_EXPORT QString getFirstOriginalFilePath(const QString& path);
// Returns the path of a document's copy. If inBackupFolder is true, `path` can be that of a copy that has
// been moved to the backup folder. If mustExist is true, the file must exist.
CORVANE_EXPORT QString getPdfBackupFilePath(const QString& path, bool inBackupFolder, bool mustExist);
// Returns the path of a copy's document. If followChain is true, returns the first document that isn't a copy
// itself, and an empty string if `path` isn't a copy.
CORVANE_EXPORT QString getPdfOriginalFilePath(const QString& path, bool followChain);

} // namespace KBackupCenterHelper
