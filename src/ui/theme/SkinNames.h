#pragma once

#include "platform/Export.h"

#include <QString>

// Names of skins and of their folders that hold for everybody.
namespace corvane {

// The light and the dark skin that ship with the library.
CORVANE_EXPORT QString lightSkinName();
CORVANE_EXPORT QString darkSkinName();

// A folder of the skin centre in the suite's data folder, by what it is for; its name says how it is laid
// out. With before, that of the layout before.
QString skinCentreFolderName(const QString& purpose, bool before = false);
// Where downloaded skins lie, and where one of them does; empty for a name that is no folder's.
QString downloadedSkinsFolder();
QString downloadedSkinFolder(const QString& skinName);

} // namespace corvane
