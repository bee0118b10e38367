#pragma once

#include "filedialog/IFileDialogHostEx.h"
#include "filedialog/NavigationEntry.h"

// What the file dialog has learned of the cloud since it opened. It doesn't outlive the dialog.

struct FileDialogCompany
{
    QString id;
    QString name;
};

// One of the accounts that are signed in at the same time.
struct FileDialogAccount
{
    bool isCurrent = false;
    bool isCompanyAccount = false;
    QString userId;
    QString nickName;
    QString companyId;
    QString companyName;
    QString avatarUrl;
};

// Why the files of the cloud drive can't be used where the dialog is.
struct FileDialogDriveNotice
{
    enum Reason { None, NotLoggedIn, NoAccess, Reinstall };

    Reason reason = None;
    FileDialogAccount account = {}; // to which the folder belongs, if it is another one of the user's
};

// Whether documents of the team whose folder is shown may only be saved in secured formats.
struct FileDialogTeamSecurity : public FileDialogTeam
{
    IFileDialogHostEx::SecuritySettings settings;
    qint64 lastGroupId = 0;    // whose settings these are
    int normalFilterIndex = 0; // what was chosen before
};

struct FileDialogCloud
{
    QVector<FileDialogCompany> companies;
    // Why a company's places can't be opened from here, by its id.
    QMap<QString, QString> forbiddenCompanies;
    // The folder of the company's own documents.
    QString companyDocumentsGroup;
    QVector<FileDialogAccount> accounts;
    // Of the cloud drive, in lower case, with what people call them. Nothing can be saved there.
    QMap<QString, QString> specialLocations;
    QString lastSyncedFolder;

    // What is opened as soon as it is there.
    bool isFirstCompanyWanted = false;
    bool isCompanyDocumentsWanted = false;
    // The document may only be saved in this place.
    int lockedId = NavigationId::None;
    QString lockedCompany;
};
