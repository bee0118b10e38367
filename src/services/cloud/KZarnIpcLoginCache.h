#pragma once

#include <QString>
#include <QStringList>

// Who is signed in to the cloud service, and where that user's files are. The service gives the record;
// KIpcLoginInfo adds what each program finds out by itself.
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
    QString roamingMode; // "auto" when documents roam by themselves
    QString vekKey;      // the session
    QString cachePath;
    QString syncFileRootPath; // with a cloud drive, that of the person
    QStringList localSyncFolderPathList;
    QStringList vekDriveSyncPathList;
    QString settingRootPath;
    QString userInfo; // JSON
    QString token;
    QString encryptVekSid;
    QString thumbnail; // the user's picture on this machine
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
    QString coaId; // of the region, where that has servers of its own
    QString loginMode;
    QString status;
    QString statusText;
};

// Who is signed in to the document centre.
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
