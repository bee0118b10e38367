#pragma once

#include <QString>

// Adds the icons of a theme to the user's own icons, where all desktops find them. Leaves other icons
// unchanged.
namespace desktopicons {

// Installs the icons in the folder and removes those of the previous theme. If the folder contains no icons,
// returns false and changes nothing. Also returns false if some icons can't be written.
bool install(const QString& themeFolder);
bool removeInstalled();

} // namespace desktopicons
