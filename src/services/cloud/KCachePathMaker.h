#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>
#include <QVariant>

// Decides, remembers and repairs the folders in which the cloud service keeps a user's files: the hidden
// cache, and what people see, which is a folder that is kept in step with the cloud or the two roots of the
// cloud drive. All programs of the suite share the answers. An id that can't name a folder counts as no id,
// for which everything is empty and nothing is stored.
class CORVANE_EXPORT KCachePathMaker
{
public:
    static KCachePathMaker& getInstance();

    // As they are stored.
    QString getUserCacheFileRootPath(const QString& userId) const;
    QString getUserSyncFileRootPath(const QString& userId) const;
    QString getOldUserSyncFileRootPath(const QString& userId) const;
    // Always the cache root; tags that lie elsewhere are given up.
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
    // Only paths with the drive's name.
    void setPersonalDriveSyncFileRootPath(const QString& userId, const QString& path) const;
    void setEnterpriseDriveSyncFileRootPath(const QString& userId, const QString& path) const;

    // Whether a folder can still be used.
    bool checkCacheRootPath(const QString& path) const;
    bool checkSyncFileRootPath(const QString& path) const;

    // What is stored, as long as it can be written, else something new. To fix is to decide anew in any case.
    QString makeCacheRootPath(const QString& userId) const;
    QString fixCacheRootPath(const QString& userId) const;
    QString makeTagCacheRootPath(const QString& userId) const;
    // With the cloud drive on, the person's drive.
    QString makeSyncFileRootPath(const QString& userId, const QString& userName,
                                 const QString& companyId) const;
    QString fixSyncFileRootPath(const QString& userId, const QString& userName) const;
    // The folder from before the cloud drive.
    QString getOriSyncFileRootPath(const QString& userId, const QString& userName) const;
    // Only the cloud service's own process examines and stores the drive's folders.
    QString makeDriveSyncFileRootPath(const QString& userId, const QString& companyId) const;
    QString switchDriveSyncFileRootPath(const QString& userId, const QString& currentRoot) const;

    // A copy of the stored folders, for settings that were lost.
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

    // Whether the drive was moved once already because the system can't host it.
    bool _hasSwitchRootFlagForEnvCompatible(const QString& userId) const;
    void _setSwitchRootFlagForEnvCompatible(const QString& userId, bool isOn) const;
};
