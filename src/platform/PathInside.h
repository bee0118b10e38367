#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// The path of a name that came from outside (an archive, a download, a page) below the folder that it may
// use; empty when it leads anywhere else. Refused are absolute names, "..", links that point out of the
// folder and what names the folder itself. The folder has to exist, the rest need not; separators are "/".
CORVANE_EXPORT QString pathInside(const QString& folder, const QString& name);

} // namespace platform
