#pragma once

#include "platform/Export.h"

#include <QString>

// Root can run programs with a user's home. What it creates there must belong to the user, who otherwise
// couldn't change it.
namespace platform {

// Creates a folder with the missing ones around it, and returns whether it exists. Folders that root creates
// belong to the owner of the folder around them.
CORVANE_EXPORT bool makeUserFolder(const QString& path);

// If this process runs as root, gives a new file or folder to the owner of the folder around it. Returns
// false if that isn't possible. `path` must be absolute.
bool leaveToUser(const QByteArray& path);

} // namespace platform
