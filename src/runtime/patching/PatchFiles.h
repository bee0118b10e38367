#pragma once

#include "platform/Export.h"

#include <QString>

#include <array>

// Paths and files of updates. Update descriptions separate the names of a path by backslashes; files on disk
// are always given by local paths.
namespace patching {

using Md5Digest = std::array<unsigned char, 16>;

// Texts of update descriptions. The folder part ends with the last backslash, or colon where there is none,
// and the name part begins behind it; without either both are empty.
CORVANE_EXPORT QString fileDirPart(const QString& path);
CORVANE_EXPORT QString fileNamePart(const QString& path);
CORVANE_EXPORT QString withTrailingBackslash(const QString& path);
CORVANE_EXPORT QString withoutTrailingBackslash(const QString& path);
CORVANE_EXPORT void toBackslashes(QString& path);
// The only way from such a text to a path on disk.
CORVANE_EXPORT QString localPath(const QString& text);

// What an update reports for an error of the system: the numbers are the same on every system.
int errorNumber(int systemError);

// Those that fail leave the reason in errno.
CORVANE_EXPORT bool createDirectoryTree(const QString& path);
CORVANE_EXPORT bool isExistingFile(const QString& path);
CORVANE_EXPORT bool fileMd5(const QString& path, Md5Digest& digest);
// With all its content, also what is protected from changes; links are removed and not followed. True when
// there is no such folder.
CORVANE_EXPORT bool deleteDirectoryTree(const QString& path);
// Replaces the target by a whole copy, with permissions and time of change, and makes its folder.
bool copyFile(const QString& from, const QString& to);
bool copyPermissions(const QString& from, const QString& to);
// Makes room for a new file: removes a link, which would be written through, and a file that is protected
// from changes.
void clearWay(const QString& path);

} // namespace patching
