#pragma once

#include "platform/Export.h"

#include <QString>

// Where the user's application data lives. An administrator can move it with the common setting
// "SpecifyAppDataPath".
namespace corvane {

// Whether the suite was installed from a store that keeps its data apart. There is no such installation here.
CORVANE_EXPORT bool isPackagedApp();

// What follows the user to other machines, and what stays on this one.
CORVANE_EXPORT QString appDataDir();
CORVANE_EXPORT QString localAppDataDir();

// The cloud service's files in one of the two, and the part of them that belongs to single accounts. Both are
// created.
CORVANE_EXPORT QString cloudFilesDir(bool roaming);
CORVANE_EXPORT QString userDataDir(bool roaming);

// A text that the cloud service keeps for this user; the default when there is none.
CORVANE_EXPORT QString cloudUserInfoDir(const QString& valueName, const QString& defaultValue);

// Creates the folder with its missing parents; true when it exists afterwards.
CORVANE_EXPORT bool ensureDirectory(const QString& path);

} // namespace corvane
