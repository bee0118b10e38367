#include "services/cloud/KCachePathMaker.h"

#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/cloud/CloudFolders.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QSettings>

#include <unistd.h>

using namespace KCachePathMakerHelper;

namespace {

// Returns whether the ID is valid as the name of a folder.
bool isUsable(const QString& userId)
{
    return platform::isPlainFileName(userId);
}

QString keyOf(const QString& userId, const char* name)
{
    return "usercenter/" + userId + '/' + name;
}

// Returns this home's folder for a path that was stored in another user's home, which settings can be copied
// from. Other paths are returned unchanged, because their disk may be back soon.
QString inThisHome(const QString& path)
{
    const QString home = homeFolder();
    const QString folder = "/VEK Cloud Files/" + path.section('/', -1);
    const bool isInAHome = path.startsWith("/home/") || path.startsWith(QFileInfo(home).path() + '/');
    // A network drive that doesn't answer would stop the program, so it is only asked if that is necessary.
    if (!isInAHome || !path.endsWith(folder) || path.startsWith(home + '/') ||
        !configuredCloudFilesPath().isEmpty())
        return path;
    // A folder that was deleted can be created again if the one around it is writable.
    const QString existing = QFileInfo::exists(path) ? path : QFileInfo(path).path();
    return ::access(QFile::encodeName(existing), W_OK) == 0 ? path : home + folder;
}

QString stored(const QString& userId, const char* name)
{
    return isUsable(userId) ? inThisHome(krt::KVEKCloudSettings().value(keyOf(userId, name)).toString())
                            : QString();
}

void store(const QString& userId, const char* name, const QString& value)
{
    krt::KVEKCloudSettings().setValue(keyOf(userId, name), value);
}

void storeDriveRoot(const QString& userId, const char* name, const QString& path, const QString& driveName)
{
    if (isUsable(userId) && !path.isEmpty() && path.contains(driveName, Qt::CaseInsensitive))
        store(userId, name, path);
}

QString cleaned(const QString& path)
{
    return path.isEmpty() ? path : QDir::cleanPath(path);
}

bool isCompanyEdition()
{
    return krt::kcmc::intValue("CompanyVersionID", "value") == 1;
}

QString freshCacheRoot(const QString& userId, const QString& configuredRoot)
{
    // Hidden because of the dot.
    const QString name = "/." + userId;
    if (isCompanyEdition()) {
        const QString root = roamingFileCacheRoot() + name;
        if (checkPathWritable(root))
            return root;
    }
    return (configuredRoot.isEmpty() ? defaultCloudFilesRoot() : configuredRoot) + name;
}

QString freshSyncRoot(const QString& userId, const QString& userName, bool withConfiguredRoot)
{
    QStringList candidates;
    if (isCompanyEdition())
        candidates << companySyncFolder(userId, userName);
    const QString configured = withConfiguredRoot ? configuredCloudFilesRoot() : QString();
    if (!configured.isEmpty())
        candidates << configured + '/' + userId;
    for (const QString& root : qAsConst(candidates)) {
        if (checkPathWritable(root))
            return root;
    }
    return defaultSyncFolder(userId);
}

} // namespace

KCachePathMaker& KCachePathMaker::getInstance()
{
    static KCachePathMaker maker;
    return maker;
}

void KCachePathMaker::storeRoot(const QString& userId, const char* name, const QString& path) const
{
    if (!isUsable(userId))
        return;
    store(userId, name, path);
    writeUserConfigBackFile(userId, name, path);
}

QString KCachePathMaker::keptRoot(const QString& userId, const char* name) const
{
    const QString root = stored(userId, name);
    return root.isEmpty() ? readUserConfigBackFile(userId, name, {}).toString() : root;
}

QString KCachePathMaker::getUserCacheFileRootPath(const QString& userId) const
{
    return keptRoot(userId, "cacheFileRoot");
}

QString KCachePathMaker::getUserSyncFileRootPath(const QString& userId) const
{
    QString root = stored(userId, "syncFileRoot");
    if (root.isEmpty())
        root = getOldUserSyncFileRootPath(userId);
    return root.isEmpty() ? readUserConfigBackFile(userId, "syncFileRoot", {}).toString() : root;
}

QString KCachePathMaker::getOldUserSyncFileRootPath(const QString& userId) const
{
    return stored(userId, "syncFileRootPath");
}

QString KCachePathMaker::getUserTagCacheFileRootPath(const QString& userId) const
{
    const QString tagRoot = keptRoot(userId, "tagCacheFileRoot");
    const QString cacheRoot = getUserCacheFileRootPath(userId);
    if (tagRoot != cacheRoot && !tagRoot.isEmpty())
        QFile::remove(tagRoot + "/docTag.db");
    return cacheRoot;
}

QString KCachePathMaker::getPersonalDrivePathByUserId(const QString& userId) const
{
    return stored(userId, "vekDrivePersonalRoot");
}

QString KCachePathMaker::getEnterpriseDrivePathByUserId(const QString& userId) const
{
    return stored(userId, "vekDriveEnterpriseRoot");
}

QString KCachePathMaker::getVekDriverSyncPersonalRootPath(const QString& userId) const
{
    return cleaned(getPersonalDrivePathByUserId(userId));
}

QString KCachePathMaker::getVekDriverSyncEnterpriseRootPath(const QString& userId) const
{
    return cleaned(getEnterpriseDrivePathByUserId(userId));
}

QStringList KCachePathMaker::getVekDriverSyncRootPathList(const QString& userId) const
{
    if (!isUsable(userId))
        return {};
    return {getVekDriverSyncPersonalRootPath(userId), getVekDriverSyncEnterpriseRootPath(userId)};
}

void KCachePathMaker::appendDrivePathList(QStringList& paths, const QStringList& names) const
{
    for (const QString& name : names)
        paths << "VekDrive-" + name;
}

void KCachePathMaker::setUserCacheFileRootPath(const QString& userId, const QString& path) const
{
    storeRoot(userId, "cacheFileRoot", path);
}

void KCachePathMaker::setUserSyncFileRootPath(const QString& userId, const QString& path) const
{
    storeRoot(userId, "syncFileRoot", path);
}

void KCachePathMaker::setUserTagCaheFileRootPath(const QString& userId, const QString& path) const
{
    storeRoot(userId, "tagCacheFileRoot", path);
}

void KCachePathMaker::setPersonalDriveSyncFileRootPath(const QString& userId, const QString& path) const
{
    storeDriveRoot(userId, "vekDrivePersonalRoot", path, krt::product::getVEKDriveDisplayName());
}

void KCachePathMaker::setEnterpriseDriveSyncFileRootPath(const QString& userId, const QString& path) const
{
    storeDriveRoot(userId, "vekDriveEnterpriseRoot", path, krt::product::getVEKEnterpriseDriveDisplayName());
}

bool KCachePathMaker::checkCacheRootPath(const QString& path) const
{
    if (path.isEmpty())
        writeLog("KCachePathMaker::checkCacheRootPath", "cacheFilePath is empty");
    return !path.isEmpty() && checkPathWritable(path);
}

bool KCachePathMaker::checkSyncFileRootPath(const QString& path) const
{
    return !path.isEmpty() && checkPathWritable(path);
}

QString KCachePathMaker::makeCacheRootPath(const QString& userId) const
{
    if (!isUsable(userId))
        return {};
    const QString root = cleaned(getUserCacheFileRootPath(userId));
    if (!checkPathWritable(root))
        return fixCacheRootPath(userId);
    setUserCacheFileRootPath(userId, root);
    return root;
}

QString KCachePathMaker::fixCacheRootPath(const QString& userId) const
{
    if (!isUsable(userId))
        return {};
    const QString root = freshCacheRoot(userId, configuredCloudFilesRoot());
    makeCloudFolder(root);
    setUserCacheFileRootPath(userId, root);
    return root;
}

QString KCachePathMaker::makeTagCacheRootPath(const QString& userId) const
{
    if (!isUsable(userId))
        return {};
    QString root = cleaned(getUserTagCacheFileRootPath(userId));
    if (!checkPathWritable(root)) {
        root = freshCacheRoot(userId, {});
        platform::makeUserFolder(root);
    }
    setUserTagCaheFileRootPath(userId, root);
    return root;
}

QString KCachePathMaker::makeSyncFileRootPath(const QString& userId, const QString& userName,
                                              const QString& companyId) const
{
    if (krt::product::isWin10VekDriveModeOn())
        return makeDriveSyncFileRootPath(userId, companyId);
    if (!isUsable(userId))
        return {};
    const QString root = cleaned(getUserSyncFileRootPath(userId));
    if (!checkPathWritable(root))
        return fixSyncFileRootPath(userId, userName);
    setUserSyncFileRootPath(userId, root);
    return root;
}

QString KCachePathMaker::fixSyncFileRootPath(const QString& userId, const QString& userName) const
{
    if (!isUsable(userId))
        return {};
    // If the administrator's drive is missing, it may be back soon. Another folder would replace the user's
    // files for good.
    const QString known = cleaned(getUserSyncFileRootPath(userId));
    if (platform::liesInside(known, configuredCloudFilesPath()))
        return known;
    const QString root = freshSyncRoot(userId, userName, true);
    setUserSyncFileRootPath(userId, root);
    return root;
}

QString KCachePathMaker::getOriSyncFileRootPath(const QString& userId, const QString& userName) const
{
    if (!krt::product::isWin10VekDriveModeOn() || !isUsable(userId))
        return {};
    QString root = cleaned(getUserSyncFileRootPath(userId));
    if (!checkPathWritable(root))
        root = freshSyncRoot(userId, userName, false);
    setUserSyncFileRootPath(userId, root);
    return root;
}

QString KCachePathMaker::getUserConfigBackDir() const
{
    return localFileCacheRoot() + "/configbackup";
}

QString KCachePathMaker::getUserConfigBackFilePath(const QString& userId) const
{
    return isUsable(userId) ? getUserConfigBackDir() + "/config_" + userId : QString();
}

QVariant KCachePathMaker::readUserConfigBackFile(const QString& userId, const QString& key,
                                                 const QVariant& defaultValue) const
{
    const QString path = getUserConfigBackFilePath(userId);
    if (path.isEmpty() || !QFile::exists(path))
        return defaultValue;
    return inThisHome(QSettings(path, QSettings::IniFormat).value(key, defaultValue).toString());
}

void KCachePathMaker::writeUserConfigBackFile(const QString& userId, const QString& key,
                                              const QVariant& value) const
{
    const QString path = getUserConfigBackFilePath(userId);
    if (path.isEmpty())
        return;
    // Each write waits for the disk, and programs often store the same value again.
    QSettings file(path, QSettings::IniFormat);
    if (!file.contains(key) || file.value(key) != value)
        file.setValue(key, value);
}

bool KCachePathMaker::_hasSwitchRootFlagForEnvCompatible(const QString& userId) const
{
    return QVariant(stored(userId, "switchRootFlagForEnvCompatible")).toBool();
}

void KCachePathMaker::_setSwitchRootFlagForEnvCompatible(const QString& userId, bool isOn) const
{
    if (isUsable(userId))
        store(userId, "switchRootFlagForEnvCompatible", isOn ? "true" : "false");
}
