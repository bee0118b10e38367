#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// Whether a name can mean something below the folder that it belongs to, whichever that is: it is no absolute
// name, doesn't climb out with ".." and isn't the folder itself. Separators are "/".
CORVANE_EXPORT bool leadsInside(const QString& name);

// False for the empty name and for one with a separator, of this system or of another, which somebody means
// as a path. Enough for the name of a lock or a memory; "..", for one, is plain.
CORVANE_EXPORT bool isPlainName(const QString& name);

// Whether a text that came from outside can name a file or folder in the very folder that it is meant for,
// and no other.
CORVANE_EXPORT bool isPlainFileName(const QString& name);

// The path of a name that came from outside (an archive, a download, a page) below the folder that it may
// use; empty when it leads anywhere else, also by a link. The folder has to exist, the rest need not.
CORVANE_EXPORT QString pathInside(const QString& folder, const QString& name);

// Whether a path really lies in the folder, or is it, once links and ".." are followed as the system does.
// Neither has to exist.
CORVANE_EXPORT bool liesInside(const QString& path, const QString& folder);

} // namespace platform
