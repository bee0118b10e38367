#pragma once

#include <QString>
#include <QStringList>

// The user who is signed in to the cloud service, and the folders with the user's files. Provided by the
// service; KIpcLoginInfo adds the data that each program determines itself.
struct KZarnIpcLoginCache
{
    QString userID;
    QString userName;
    QString loginType;
    QString cookie;
    QString email;
    QString phoneNumber;
    QString status;
    QString firstName;
    QString lastName;
    QString country;
    QString province;
    QString city;
    QString address;
    QString postal;
    QStringList role;
    QString jobID;
    QString companyID;
    QString regtime;
    QString roamingMode; // "auto" if documents are synchronised automatically
    QString vekKey;      // the session
    QString cachePath;
    QString syncFileRootPath; // the personal drive if the cloud drive is enabled
    QStringList localSyncFolderPathList;
    QStringList vekDriveSyncPathList;
    QString settingRootPath;
    QString userInfo; // JSON
    QString token;
    QString encryptVekSid;
    QString thumbnail; // the path of the avatar on this machine
    QString zarnUrl;
    QString vipUrl;
    QString vekHomeUrl;
    QStringList zarnLanguages;
    qint32 deviceStatus = 0;
    bool isLogined = false;
    bool isCompanyAccount = false;
    bool isPlusVerCompanyAccount = false;
    bool isDocumentRoaming = false;
    bool isOnLine = true;
    bool isMultiAccount = false;
    bool isMultiUserId = false;
    bool isCompanyAccountInMultiAccount = false;
};

// The company of the user who is signed in.
struct KCompanyInfoCache
{
    QString companyId;
    QString companyName;
    QString companyFolderName;
    QString companyLogo;
    QString companyDomain;
    QString department;
    QString job;
    QString region;
    QString coaId; // ID of the company's region if it has its own servers
    QString loginMode;
    QString status;
    QString statusText;
};

// The user who is signed in to the document centre.
struct KdcLoginCache
{
    QString userName;
    QString userId;
    QString email;
    QString phoneNumber;
    QStringList roles;
    QString companyId;
    QString companyName;
    QString cachePath;
    QString syncFileRootPath;
    QString department;
    QString region;
    bool isLogined = false;
    bool isCompanyAccount = false;
    bool isOnLine = false;
};
