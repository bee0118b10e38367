#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Returns whether another program is writing or has locked the file, or any file in the folder and its
// subfolders. Doesn't follow links to folders.
CORVANE_EXPORT bool checkIsFileLocking(const QString& path);

// Returns whether the path is a web address or a server's share, or is on a network or removable medium.
CORVANE_EXPORT bool isNetWorkPath(const QString& path);

// Returns whether the path is a web address or a server's share. Doesn't access the file.
CORVANE_PART_EXPORT bool isNetworkAddress(const QString& path);

// Creates the folder and its missing parents. Returns whether it exists afterwards.
CORVANE_EXPORT bool makePath(const QString& path);

// Returns the path as cloud services show it: with single backslashes between the names, and none at the
// ends.
CORVANE_EXPORT QString toCloudSeparators(const QString& path);

// Replaces the separators of a displayed cloud path with those of file paths.
CORVANE_EXPORT void toNativeSeparators(QString& path);

// Returns whether the path could be valid on any system of the suite: it begins with "/" or a drive ("C:/")
// and has no forbidden character.
CORVANE_EXPORT bool isValidAbsolutePath(const QString& path);

// Returns whether the path is the folder or inside it. Ignores case and the type of separators.
CORVANE_EXPORT bool isInsideFolder(const QString& path, const QString& folder);
// Returns whether the path is the folder of downloaded plug-ins or inside it.
CORVANE_EXPORT bool isPathInAddonPool(const QString& path);

} // namespace corvane
