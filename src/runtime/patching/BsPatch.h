#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

#include <functional>
#include <limits>

// Makes new data from old data and a patch in the BSDIFF40 format.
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

// Receives the new file's path and how many percent of it are made.
using FileProgress = std::function<void(const QString& path, int percent)>;

// Neither file is ever in memory as a whole. The new file appears complete or not at all; where it could not
// be read or written, errno says why.
CORVANE_EXPORT int bspatchFile(const QString& patchPath, const QString& oldPath, const QString& newPath,
                               const FileProgress& progress = {});

// The new data is a buffer that the caller frees with std::free. Both places may be null.
CORVANE_EXPORT int bspatchBuffer(const char* patch, qint64 patchLength, const char* old, qint64 oldLength,
                                 char** newData, qint64* newLength);

// Leaves the result as it was unless the patch applies. The code may be null. A patch that announces more
// bytes than are allowed counts as damaged; nothing is reserved for it.
CORVANE_EXPORT bool bspatchString(const QByteArray& old, const QByteArray& patch, QByteArray& newData,
                                  int* code = nullptr, qint64 largest = std::numeric_limits<int>::max());

} // namespace patching
