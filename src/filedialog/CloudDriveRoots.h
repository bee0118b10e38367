#pragma once

#include "filedialog/DialogPlace.h"

#include <QMap>

// Returns the user's own folder in the cloud drive, or an invalid place. While nobody is signed in, returns
// the folder that the drive shows instead.
CORVANE_TEST_EXPORT DialogPlace cloudDrivePersonalPlace();
DialogPlace cloudDriveShareFolderPlace();
// Returns whether the path is the folder that others share with the user. The dialog shows it with a
// translated name.
bool cloudDriveIsShareFolder(const QString& path);
// Returns the company's folder in the cloud drive, or an invalid place. relativePath is its path in the
// drive.
CORVANE_TEST_EXPORT DialogPlace cloudDriveCompanyPlace(const QString& companyId, const QString& relativePath);
DialogPlace cloudDriveCompanySubfolderPlace(const QString& companyId, const QString& companyName,
                                            const QString& subfolder);

// Returns the place of the navigation list to which the folder belongs while nobody is signed in, otherwise
// NavigationId::None.
CORVANE_EXPORT int cloudDriveFolderType(const QString& path);
// Returns the ID of the user whose cloud drive contains the path, or an empty string. Drives of accounts that
// are signed out are known, too.
CORVANE_EXPORT QString cloudDriveRootLookup(const QString& path);
CORVANE_EXPORT bool cloudDriveIsUnderRoot(const QString& path);
// Returns whether the path is in the folder that the drive shows while nobody is signed in.
CORVANE_EXPORT bool cloudDriveIsNotLoginPath(const QString& path);
// Returns "个人文档" for a path in a user's own drive, the company's name for one in a company's drive,
// otherwise an empty string.
CORVANE_EXPORT QString cloudDriveSpaceOfPath(const QString& path);
