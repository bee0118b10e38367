#pragma once

#include "runtime/patching/PatchProgress.h"
#include "runtime/patching/UpdateEntry.h"

namespace patching {

// Creates the new version of a file. Patches are in the BSDIFF40 format or, if diffMode is 1, can be ensemble
// patches. Sets `code` to the patcher's result, for describePatchFailure().
CORVANE_EXPORT PatchResult patchFile(const QString& oldPath, const QString& newPath, const QString& patchPath,
                                     int diffMode, const PatchProgressCallback& progress, int& code);

// Returns a description of a failure for reports. It contains the patcher's code and, if diffMode is 1, the
// system's error and facts about the file.
CORVANE_EXPORT QString describePatchFailure(const QString& newPath, const QString& patchPath, int diffMode,
                                            int code);

} // namespace patching
