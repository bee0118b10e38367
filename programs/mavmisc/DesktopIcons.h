#pragma once

#include <QString>

// The icons of a theme among the user's own ones, where every desktop finds them. Icons of others stay as
// they are.
namespace desktopicons {

// Replaces those of the theme before. False, and all as it was, when the folder has no icons; false too when
// some can't be written.
bool install(const QString& themeFolder);
bool removeInstalled();

} // namespace desktopicons
