#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

#include <functional>
#include <limits>

// Creates new data from old data and a patch in the BSDIFF40 format.
namespace patching {

enum BsPatchCode {
    BsPatchDone = 1,
    BsPatchNoMemory = 0,
    BsPatchNoOldData = -3,
    BsPatchNotWritten = -4,
    BsPatchNoPatch = -7,
    BsPatchDamaged = -8,
    BsPatchOldUnreadable = -9,
};

// Receives the new file's path and the progress in percent.
using FileProgress = std::function<void(const QString& path, int percent)>;

// Creates the new version of a file from the old one and a patch, without reading whole files into memory.
// Returns a BsPatchCode. If that isn't BsPatchDone, there is no new file, and if a file couldn't be read or
// written, errno contains the reason.
CORVANE_EXPORT int bspatchFile(const QString& patchPath, const QString& oldPath, const QString& newPath,
                               const FileProgress& progress = {});

// Creates new data from old data and a patch, in a buffer that the caller must free with std::free(). newData
// and newLength can be null. Returns a BsPatchCode.
CORVANE_EXPORT int bspatchBuffer(const char* patch, qint64 patchLength, const char* old, qint64 oldLength,
                                 char** newData, qint64* newLength);

// Creates new data from old data and a patch. If that fails, returns false and leaves newData unchanged. Sets
// `code`, which can be null, to a BsPatchCode. If the patch would create more than `largest` bytes, it is
// treated as damaged before memory is allocated.
CORVANE_EXPORT bool bspatchString(const QByteArray& old, const QByteArray& patch, QByteArray& newData,
                                  int* code = nullptr, qint64 largest = std::numeric_limits<int>::max());

} // namespace patching
