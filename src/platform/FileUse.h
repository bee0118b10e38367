#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QString>

// Functions about the use of files and the drives that they are on.
namespace platform {

// Returns whether a program has the file open for writing or has locked it, or the user can't read it.
bool isFileInUse(const QString& path);

// Returns whether the path is on a network drive or a removable medium. The path needn't exist: its nearest
// existing folder decides.
bool isOnNetworkOrRemovable(const QString& path);

// Returns whether the path is on a network drive or a removable medium, without accessing the drive, which
// may not respond. Doesn't follow links.
CORVANE_EXPORT bool isMountedFromElsewhere(const QString& path);

struct Mount
{
    QByteArray device;
    bool isOnNetwork = false;
};

// Returns all mounted file systems, keyed by folder. Doesn't access the drives.
CORVANE_PART_EXPORT QMap<QString, Mount> mounts();

} // namespace platform
