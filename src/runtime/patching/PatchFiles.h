#pragma once

#include "platform/Export.h"

#include <QString>

#include <array>

// Paths and files of updates. Paths in update descriptions have backslashes. Files on the disk are always
// passed by their local paths.
namespace patching {

using Md5Digest = std::array<unsigned char, 16>;

// Returns the folder in a path from an update description. It ends with the last backslash or, if there is
// none, the last colon. Without either, returns an empty string.
CORVANE_EXPORT QString fileDirPart(const QString& path);
// Returns the name in a path from an update description: the part after fileDirPart(). If that is empty,
// returns an empty string.
CORVANE_EXPORT QString fileNamePart(const QString& path);
CORVANE_EXPORT QString withTrailingBackslash(const QString& path);
CORVANE_EXPORT QString withoutTrailingBackslash(const QString& path);
CORVANE_EXPORT void toBackslashes(QString& path);
// Converts a path from an update description to a local path. Always use this function for that.
CORVANE_EXPORT QString localPath(const QString& text);

// Returns the number with which updates report a system error. It is the same on all systems.
int errorNumber(int systemError);

// Creates a folder and missing parent folders. If that fails, returns false and sets errno.
CORVANE_EXPORT bool createDirectoryTree(const QString& path);
CORVANE_EXPORT bool isExistingFile(const QString& path);
CORVANE_EXPORT bool fileMd5(const QString& path, Md5Digest& digest);
// Deletes a folder with all its content, including write-protected files. Removes links without following
// them. Returns true if the folder doesn't exist.
CORVANE_EXPORT bool deleteDirectoryTree(const QString& path);
// Replaces the target with a complete copy with the same permissions and modification time. Creates the
// target's folder.
bool copyFile(const QString& from, const QString& to);
bool copyPermissions(const QString& from, const QString& to);
// Prepares the path for a new file: removes a link, through which another file would be written, or a
// write-protected file.
void clearWay(const QString& path);

} // namespace patching
