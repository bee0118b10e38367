#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Whether another program writes or has locked the file, or any file in the folder and below it. Links to
// folders aren't followed.
CORVANE_EXPORT bool checkIsFileLocking(const QString& path);

// Whether the path is a web address or a server's share, or lies on a network or a removable medium.
CORVANE_EXPORT bool isNetWorkPath(const QString& path);

// Whether the path says so itself: an address of the web or a server's share. The file isn't looked at.
bool isNetworkAddress(const QString& path);

// Creates the folder with its missing parents; true when it exists afterwards.
CORVANE_EXPORT bool makePath(const QString& path);

// The path as cloud services display it: single backslashes between the names and none around them.
CORVANE_EXPORT QString toCloudSeparators(const QString& path);

// Turns the separators of a displayed cloud path into those of real paths, in place.
CORVANE_EXPORT void toNativeSeparators(QString& path);

// Whether the path could name a file on any system of the suite: it begins with "/" or a drive ("C:/") and
// has no character that some of them forbid.
CORVANE_EXPORT bool isValidAbsolutePath(const QString& path);

// Whether the path is the folder or lies below it. Letter case and the kind of separators don't count.
CORVANE_EXPORT bool isInsideFolder(const QString& path, const QString& folder);
// Whether the path is the folder of downloaded plug-ins or lies in it.
CORVANE_EXPORT bool isPathInAddonPool(const QString& path);

} // namespace corvane
