#pragma once

#include <QString>

namespace corvane {
class KDB;
}

enum DriveRootCheckResult {
    DriveRootOk,
    DriveRootSwitch, // the folder can't be used; choose a new one
    DriveRootError,
    DriveRootEmpty,   // for a folder: contains only folders
    DriveRootNotEmpty // for a folder: contains at least one file
};

// Checks whether the cloud drive's folders match the service's database. A folder that contains files but
// isn't in the database can't be used, because the service would regard its files as another user's. Deletes
// the database's entries of any other root folder.
class KDriveRootChecker
{
public:
    // Returns DriveRootOk, DriveRootSwitch or DriveRootError.
    DriveRootCheckResult check(const QString& personalRoot, const QString& enterpriseRoot,
                               const QString& databasePath) const;

private:
    static DriveRootCheckResult _checkSyncRoot(const QString& root, const QString& rootKey,
                                               const QString& databasePath);
    static DriveRootCheckResult _cleanDbByRootId(const QString& nodeId, corvane::KDB& database);
    static DriveRootCheckResult _isDirEmpty(const QString& folder);
    static bool _isCompanyAccount();
};
