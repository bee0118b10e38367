#include "core/UsageEvents.h"
#include "platform/PathInside.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"
#include "services/cloud/CloudFolders.h"
#include "services/cloud/KCachePathMaker.h"
#include "services/cloud/KDriveRootChecker.h"
#include "services/cloud/vekdrivert.h"

#include <QDir>

using namespace KCachePathMakerHelper;

namespace {

constexpr char DriveFolder[] = "/VEKDrive";

// The two roots of the cloud drive.
struct DriveRoots
{
    DriveRoots() = default;
    DriveRoots(const QString& driveFolder, const QString& userFolder)
        : personal(driveFolder + '/' + userFolder + '/' + krt::product::getVEKDriveDisplayName())
    {
        followPersonal();
    }

    void followPersonal()
    {
        enterprise = parentFolder(personal) + '/' + krt::product::getVEKEnterpriseDriveDisplayName();
    }

    QString personal;
    QString enterprise;
};

bool isCloudProcess()
{
    return krt::appName().compare("zarn", Qt::CaseInsensitive) == 0;
}

void log(const QString& message, int line = __builtin_LINE())
{
    writeLog("KCachePathMaker::makeDriveSyncFileRootPath", message, line);
}

// Returns whether the user has moved the synchronised folder. Then the cloud drive is created beside it.
bool isCustomSyncRoot(const QString& root, const QString& userId)
{
    const bool isDefault =
        root.startsWith(defaultCloudFilesRoot(), Qt::CaseInsensitive) && root.endsWith(userId);
    return !root.isEmpty() && !isDefault && !root.startsWith(localFileCacheRoot(), Qt::CaseInsensitive);
}

} // namespace

QString KCachePathMaker::makeDriveSyncFileRootPath(const QString& userId, const QString& companyId) const
{
    log(QString("userId:%1, companyId:%2").arg(userId, companyId));
    if (!platform::isPlainFileName(userId))
        return {};

    DriveRoots roots;
    roots.personal = getVekDriverSyncPersonalRootPath(userId);
    roots.enterprise = getEnterpriseDrivePathByUserId(userId);
    if (roots.personal.isEmpty()) {
        const QString syncRoot = getUserSyncFileRootPath(userId);
        const QString driveFolder =
            (isCustomSyncRoot(syncRoot, userId) ? parentFolder(syncRoot) : homeFolder()) + DriveFolder;
        // If the folder isn't empty, it may belong to another user.
        const bool isFree = isEmptyFolder(driveFolder + '/' + userId);
        roots = DriveRoots(driveFolder, isFree ? userId : uniqueChildName(driveFolder, userId));
    }
    log("current sync path:" + roots.personal);

    if (checkPathWritable(roots.personal)) {
        log(roots.personal + " be used");
    } else {
        roots = DriveRoots(localFileCacheRoot() + DriveFolder, userId);
        log("VekDrive has not write permission,scrollback to " + roots.personal);
        if (isCloudProcess())
            corvane::postUsageEvent("cloud_drive_rollback");
    }
    if (!isCloudProcess())
        return roots.personal;

    const QString cacheRoot = getUserCacheFileRootPath(userId);
    if (cacheRoot.isEmpty()) {
        log("cache path empty, sync path :" + roots.personal);
        return roots.personal;
    }
    if (roots.enterprise.isEmpty())
        roots.followPersonal();
    const DriveRootCheckResult result =
        KDriveRootChecker().check(roots.personal, roots.enterprise, cacheRoot + "/cache.db");

    const bool isCompatible = vekdrivert::isSystemEnvCompatibleVekDrive();
    const bool wasSwitched = _hasSwitchRootFlagForEnvCompatible(userId);
    const bool isIncompatible = !wasSwitched && !isCompatible;
    if (wasSwitched && isCompatible)
        _setSwitchRootFlagForEnvCompatible(userId, false);
    log(QString("check syncPath and db equal result: %1").arg(int(result)));

    const bool hasToSwitch = result == DriveRootSwitch || isIncompatible;
    if (hasToSwitch) {
        corvane::postUsageEvent("cloud_drive_switchroot",
                                {{"checker", result == DriveRootSwitch ? "1" : "0"},
                                 {"sys_env_incompatible", isIncompatible ? "1" : "0"}});
        roots.personal = switchDriveSyncFileRootPath(userId, roots.personal);
        if (roots.personal.isEmpty())
            return {};
        roots.followPersonal();
        _setSwitchRootFlagForEnvCompatible(userId, isIncompatible);
    } else if (result != DriveRootOk) {
        log(QString("KDriveRootChecker error:%1").arg(int(result)));
        return roots.personal;
    }
    setPersonalDriveSyncFileRootPath(userId, roots.personal);
    setEnterpriseDriveSyncFileRootPath(userId, roots.enterprise);
    return roots.personal;
}

QString KCachePathMaker::switchDriveSyncFileRootPath(const QString& userId, const QString&) const
{
    if (!platform::isPlainFileName(userId)) {
        writeLog("KCachePathMaker::switchDriveSyncFileRootPath", "userId empty");
        return {};
    }
    const QString driveFolder = homeFolder() + DriveFolder;
    return DriveRoots(driveFolder, uniqueChildName(driveFolder, userId)).personal;
}
