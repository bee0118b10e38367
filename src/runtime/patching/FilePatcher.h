#pragma once

#include "runtime/patching/PatchProgress.h"
#include "runtime/patching/UpdateEntry.h"

namespace patching {

// Makes the new file of a changed one. Patches are in the BSDIFF40 format, in diff mode 1 also ensemble
// patches. The code is the patcher's, for describePatchFailure.
CORVANE_EXPORT PatchResult patchFile(const QString& oldPath, const QString& newPath, const QString& patchPath,
                                     int diffMode, const PatchProgressCallback& progress, int& code);

// What a report says of a failure: the patcher's code, and in diff mode 1 the error of the system behind it
// with facts about the file.
CORVANE_EXPORT QString describePatchFailure(const QString& newPath, const QString& patchPath, int diffMode,
                                            int code);

} // namespace patching
