#pragma once

#include <QString>

// Installs a theme's icons in the user's icon folder, where all desktops find them. Other icons are left
// unchanged.
namespace desktopicons {

// Replaces the icons of the previous theme. If the folder contains no icons, returns false and changes
// nothing. Also returns false if some icons can't be written.
bool install(const QString& themeFolder);
bool removeInstalled();

} // namespace desktopicons
