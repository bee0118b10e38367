#pragma once

#include "platform/Export.h"

#include <QString>

// Names of skins and their folders.
namespace corvane {

// Returns the name of the light skin that is part of the library.
CORVANE_EXPORT QString lightSkinName();
// Returns the name of the dark skin that is part of the library.
CORVANE_EXPORT QString darkSkinName();

// Returns the name of the skin centre's folder for `purpose` in the suite's data folder. The name depends on
// the folder's layout. If `before` is set, returns the name for the previous layout.
QString skinCentreFolderName(const QString& purpose, bool before = false);
// Returns the folder of all downloaded skins.
QString downloadedSkinsFolder();
// Returns the folder of a downloaded skin, or an empty string if skinName isn't a valid folder name.
QString downloadedSkinFolder(const QString& skinName);

} // namespace corvane
