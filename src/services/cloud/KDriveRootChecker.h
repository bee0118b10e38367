#pragma once

#include <QString>

namespace corvane {
class KDB;
}

enum DriveRootCheckResult {
    DriveRootOk,
    DriveRootSwitch, // give the folder up and take a fresh one
    DriveRootError,
    DriveRootEmpty,   // of a folder: nothing but folders
    DriveRootNotEmpty // or at least one file
};

// Compares the cloud drive's folders with what the service's database says of them. Files in a folder that
// the database knows nothing of would be taken for somebody else's; what it says of an empty folder is out of
// date and goes.
class KDriveRootChecker
{
public:
    // Ok, Switch or Error.
    DriveRootCheckResult check(const QString& personalRoot, const QString& enterpriseRoot,
                               const QString& databasePath) const;

private:
    static DriveRootCheckResult _checkSyncRoot(const QString& root, const QString& rootKey,
                                               const QString& databasePath);
    static DriveRootCheckResult _cleanDbByRootId(const QString& nodeId, corvane::KDB& database);
    static DriveRootCheckResult _isDirEmpty(const QString& folder);
    static bool _isCompanyAccount();
};
