#pragma once

#include "filedialog/IFileDialogHostEx.h"
#include "filedialog/NavigationEntry.h"

struct FileDialogCompany
{
    QString id;
    QString name;
};

// One of several accounts that are signed in at the same time.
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

// The reason why the cloud drive's files can't be used in the folder that is shown.
struct FileDialogDriveNotice
{
    enum Reason { None, NotLoggedIn, NoAccess, Reinstall };

    Reason reason = None;
    FileDialogAccount account = {}; // the folder's owner if it is another account of the user
};

// The team whose folder is shown, with its security settings.
struct FileDialogTeamSecurity : public FileDialogTeam
{
    IFileDialogHostEx::SecuritySettings settings;
    qint64 lastGroupId = 0;    // the group to which the settings belong
    int normalFilterIndex = 0; // the type chosen before, counting from 0
};

struct FileDialogCloud
{
    QVector<FileDialogCompany> companies;
    // The reasons why companies' places can't be opened, keyed by company ID.
    QMap<QString, QString> forbiddenCompanies;
    // The ID of the group that holds the company's own documents.
    QString companyDocumentsGroup;
    QVector<FileDialogAccount> accounts;
    // The names of the cloud drive's folders in which nothing can be saved, keyed by lower-case path.
    QMap<QString, QString> specialLocations;
    QString lastSyncedFolder;

    // Whether the first company's place is opened when it becomes known.
    bool isFirstCompanyWanted = false;
    bool isCompanyDocumentsWanted = false;
    // The only place in which the document may be saved, or NavigationId::None.
    int lockedId = NavigationId::None;
    QString lockedCompany;
};
