#pragma once

#include "platform/Export.h"

#include <QString>

// What the user's desktop tells and does.
namespace platform {

enum class Appearance { Unknown, Light, Dark };

// The appearance that the user has chosen for the desktop; unknown when there is no choice or nobody to ask.
CORVANE_EXPORT Appearance desktopAppearance();

// Opens the folder in the file manager; with select, the folder around the path, with the path selected where
// the file manager can do that. False when the path doesn't exist or nothing on this desktop shows folders.
bool showInFileManager(const QString& path, bool select);

// Whether a program is installed for addresses of that scheme.
bool opensScheme(const QString& scheme);

} // namespace platform
