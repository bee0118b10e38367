#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>
#include <QVariant>

// Chooses, stores and repairs the folders in which the cloud service stores a user's files: the hidden cache,
// and the visible folder, which is either a synchronised folder or the two roots of the cloud drive. All
// programs of the suite share the result. If a user ID isn't valid as a folder name, functions return empty
// values and store nothing.
class CORVANE_EXPORT KCachePathMaker
{
public:
    static KCachePathMaker& getInstance();

    // Returns the stored root of the user's hidden cache.
    QString getUserCacheFileRootPath(const QString& userId) const;
    // Returns the stored root of the user's synchronised folder.
    QString getUserSyncFileRootPath(const QString& userId) const;
    // Returns the root of the synchronised folder that older versions have stored.
    QString getOldUserSyncFileRootPath(const QString& userId) const;
    // Returns the root of the user's hidden cache, where tags are stored too. Deletes tags in any other
    // folder.
    QString getUserTagCacheFileRootPath(const QString& userId) const;
    QString getPersonalDrivePathByUserId(const QString& userId) const;
    QString getEnterpriseDrivePathByUserId(const QString& userId) const;
    QString getVekDriverSyncPersonalRootPath(const QString& userId) const;
    QString getVekDriverSyncEnterpriseRootPath(const QString& userId) const;
    QStringList getVekDriverSyncRootPathList(const QString& userId) const;
    void appendDrivePathList(QStringList& paths, const QStringList& names) const;

    void setUserCacheFileRootPath(const QString& userId, const QString& path) const;
    void setUserSyncFileRootPath(const QString& userId, const QString& path) const;
    void setUserTagCaheFileRootPath(const QString& userId, const QString& path) const;
    // Stores the root of the personal drive. Ignores paths that don't contain the drive's name.
    void setPersonalDriveSyncFileRootPath(const QString& userId, const QString& path) const;
    // Stores the root of the company's drive. Ignores paths that don't contain the drive's name.
    void setEnterpriseDriveSyncFileRootPath(const QString& userId, const QString& path) const;

    // Returns whether the folder is writable.
    bool checkCacheRootPath(const QString& path) const;
    // Returns whether the folder is writable.
    bool checkSyncFileRootPath(const QString& path) const;

    // Returns the stored root of the hidden cache if it is writable. Otherwise chooses and stores a new one.
    QString makeCacheRootPath(const QString& userId) const;
    // Chooses and stores a new root of the hidden cache.
    QString fixCacheRootPath(const QString& userId) const;
    QString makeTagCacheRootPath(const QString& userId) const;
    // Returns the stored root of the synchronised folder if it is writable. Otherwise chooses and stores a
    // new one. If the cloud drive is enabled, returns the root of the personal drive.
    QString makeSyncFileRootPath(const QString& userId, const QString& userName,
                                 const QString& companyId) const;
    // Chooses and stores a new root of the synchronised folder. If the stored one is where an administrator
    // wants cloud files, returns that instead, because only its drive may be missing.
    QString fixSyncFileRootPath(const QString& userId, const QString& userName) const;
    // Returns the synchronised folder that was used before the cloud drive.
    QString getOriSyncFileRootPath(const QString& userId, const QString& userName) const;
    // Returns the root of the personal drive. Only the cloud service's own process checks and stores the
    // drive's folders.
    QString makeDriveSyncFileRootPath(const QString& userId, const QString& companyId) const;
    QString switchDriveSyncFileRootPath(const QString& userId, const QString& currentRoot) const;

    // Returns the folder with copies of the stored paths, which are used if the settings are lost.
    QString getUserConfigBackDir() const;
    QString getUserConfigBackFilePath(const QString& userId) const;
    QVariant readUserConfigBackFile(const QString& userId, const QString& key,
                                    const QVariant& defaultValue) const;
    void writeUserConfigBackFile(const QString& userId, const QString& key, const QVariant& value) const;

private:
    // Stores a folder in the settings and in their copy.
    void storeRoot(const QString& userId, const char* name, const QString& path) const;
    // Returns a folder from the settings, or from their copy if they have none.
    QString keptRoot(const QString& userId, const char* name) const;

    KCachePathMaker() = default;

    // Returns whether the drive's root has already been replaced because the system doesn't support the cloud
    // drive.
    bool _hasSwitchRootFlagForEnvCompatible(const QString& userId) const;
    void _setSwitchRootFlagForEnvCompatible(const QString& userId, bool isOn) const;
};
