#pragma once

#include "platform/Export.h"

#include <QString>

// The folders of the user's application data. An administrator can change them with the common setting
// "SpecifyAppDataPath".
namespace corvane {

// Returns whether the suite was installed from a store that separates its data. Always false here.
CORVANE_EXPORT bool isPackagedApp();

// Returns the folder of data that is synchronised with the user's other computers.
CORVANE_EXPORT QString appDataDir();
// Returns the folder of data that stays on this computer.
CORVANE_EXPORT QString localAppDataDir();

// Returns the cloud service's folder in appDataDir() or, if `roaming` is false, in localAppDataDir(). Creates
// it if necessary.
CORVANE_EXPORT QString cloudFilesDir(bool roaming);
// Returns the subfolder of cloudFilesDir() that contains the accounts' data. Creates it if necessary.
CORVANE_EXPORT QString userDataDir(bool roaming);

// Returns a value that the cloud service has stored for this user, or defaultValue.
CORVANE_EXPORT QString cloudUserInfoDir(const QString& valueName, const QString& defaultValue);

// Creates the folder and its missing parents. Returns whether it exists afterwards.
CORVANE_EXPORT bool ensureDirectory(const QString& path);

} // namespace corvane
