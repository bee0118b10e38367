#pragma once

#include "filedialog/DialogPlace.h"

#include <QMap>

// The folders of the suite's cloud drive, and whose they are, as the cloud service has stored them. What
// isn't known is an invalid place or empty. All accounts of this machine have a root of their own, also those
// that are signed out.

// The folder of the person who is signed in; while nobody is, the one that stands for it.
CORVANE_TEST_EXPORT DialogPlace cloudDrivePersonalPlace();
DialogPlace cloudDriveShareFolderPlace();
// The relative path is what the drive calls the company.
CORVANE_TEST_EXPORT DialogPlace cloudDriveCompanyPlace(const QString& companyId, const QString& relativePath);
DialogPlace cloudDriveCompanySubfolderPlace(const QString& companyId, const QString& companyName,
                                            const QString& subfolder);

// The id of the navigation entry to which a folder belongs while nobody is signed in, else
// NavigationId::None.
CORVANE_EXPORT int cloudDriveFolderType(const QString& path);
// The user id of the account that the folder belongs to.
CORVANE_EXPORT QString cloudDriveRootLookup(const QString& path);
CORVANE_EXPORT bool cloudDriveIsUnderRoot(const QString& path);
// Whether it lies in the folder that stands for the drive while nobody is signed in.
CORVANE_EXPORT bool cloudDriveIsNotLoginPath(const QString& path);
// "个人文档" in a person's own drive, else the company's name.
CORVANE_EXPORT QString cloudDriveSpaceOfPath(const QString& path);
