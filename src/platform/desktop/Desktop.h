#pragma once

#include "platform/Export.h"

#include <QString>

// Settings and functions of the user's desktop.
namespace platform {

enum class Appearance { Unknown, Light, Dark };

// Returns the appearance that the user has chosen for the desktop, or unknown if there is no choice.
CORVANE_EXPORT Appearance desktopAppearance();

// Opens the folder in the file manager. If `select` is true, opens the folder that contains `path`, and
// selects `path` if the file manager supports this. Returns false if the path doesn't exist or there is no
// file manager.
bool showInFileManager(const QString& path, bool select);

// Returns whether a program is installed that opens addresses with the scheme.
bool opensScheme(const QString& scheme);

} // namespace platform
