/*
 * Locates the folder of the skin lists, guards it with an MD5 checksum and reads the settings
 * related to skins. The lists and their checksum are stored apart, the first as files and the
 * second in the add-ons' settings, so a change has to keep both in step. changeSkinConfig() does
 * this under a lock: it checks the old state, stores a marker, lets the caller change the files
 * and stores the new checksum. isSkinConfigIntact() relies on that order to tell an interrupted
 * change from a wrong checksum.
 */
#include "ui/skin/VuviziSkinUtil.h"

#include "platform/UserFolder.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/theme/SkinNames.h"

#include <QCollator>
#include <QCryptographicHash>
#include <QDir>
#include <QFile>
#include <QFileInfo>

namespace {

// The number of bytes per read. It has no influence on the checksum.
constexpr int ReadSize = 204800;
// Replaces the lists' checksum while they are being changed.
const QString Changing = QStringLiteral("changing");

// Enters the skin centre's group of the add-ons' settings.
krt::KPluginsSettings& enterSkinCenter(krt::KPluginsSettings& settings)
{
    // The group stays open in the returned object, which is the argument itself, so that callers
    // can chain value() or a nested group.
    settings.beginGroup("kskincenter");
    return settings;
}

bool isSkinNameSaved()
{
    // Read once per process, so a change of the setting takes effect at the next start.
    static const bool isSaved = [] {
        krt::KPluginsSettings settings;
        return enterSkinCenter(settings).value("isSkinNameSaveEnabled", true).toBool();
    }();
    return isSaved;
}

} // namespace

VuviziSkinUtil& VuviziSkinUtil::getInstance()
{
    static VuviziSkinUtil instance;
    return instance;
}

QString VuviziSkinUtil::getSkinConfigFolderName() const
{
    return corvane::skinCentreFolderName("skinconfig");
}

QString VuviziSkinUtil::getSkinItemsFolderName() const
{
    return corvane::skinCentreFolderName("skinitems");
}

QString VuviziSkinUtil::getSkinsFolderName() const
{
    return corvane::skinCentreFolderName("skins");
}

QString VuviziSkinUtil::getOldSkinConfigFolderName() const
{
    return corvane::skinCentreFolderName("skinconfig", true);
}

QString VuviziSkinUtil::getOldSkinItemsFolderName() const
{
    return corvane::skinCentreFolderName("skinitems", true);
}

QString VuviziSkinUtil::getOldSkinsFolderName() const
{
    return corvane::skinCentreFolderName("skins", true);
}

QString VuviziSkinUtil::getSkinConfigPath() const
{
    // The folder must exist before the copy, because QFile::copy() doesn't create folders.
    const auto create = [this] {
        const QString data = krt::dirs::diviveData(false);
        const QString folder = data + '/' + getSkinConfigFolderName();
        const QString list = "/pluginskinconfig.ini";
        platform::makeUserFolder(folder);
        // Doesn't replace an existing list.
        QFile::copy(data + '/' + getOldSkinConfigFolderName() + list, folder + list);
        return folder;
    };
    // The first call creates the folder. Later calls only check that it still exists, and create
    // it again if it was deleted in the meantime.
    static const QString folder = create();
    return QFileInfo::exists(folder) ? folder : create();
}

bool VuviziSkinUtil::changeSkinConfig(const std::function<void(const QString& folder)>& change) const
{
    const QString folder = getSkinConfigPath();
    // Held until the function returns, so that the check, the change and the new checksum belong
    // to the same state of the files.
    const platform::WholeFileLock lock(folder);
    if (!lock.isHeld())
        return false;
    QStringList files;
    scanDir(folder, files, true);
    const QString md5 = getSkinConfigMd5();
    // An empty folder has nothing to compare, and the marker is left by a change that didn't
    // finish; both count as intact. Otherwise the stored checksum must match. If it doesn't, it is
    // left alone, since a new one would make files acceptable that were changed in another way.
    const bool wasIntact = files.isEmpty() || md5 == Changing || getFileMd5(folder, true, false) == md5;
    // Must be stored before the first file changes. If the program ends during change(), the
    // marker remains and the next check calculates a new checksum instead of reporting a mismatch.
    if (wasIntact)
        writeSkinConfigMd5(Changing);
    change(folder);
    if (wasIntact)
        writeSkinConfigMd5(getFileMd5(folder, true, false));
    return true;
}

bool VuviziSkinUtil::isSkinConfigIntact() const
{
    const QString folder = getSkinConfigPath();
    // The marker isn't a hexadecimal digest and couldn't match one, so it is handled apart from
    // the comparison. It can only be taken for an interrupted change while the lock is held;
    // otherwise, a change might still be running.
    if (getSkinConfigMd5() != Changing)
        return isFileMd5Equal(folder, getSkinConfigMd5(), true);
    // The program that was changing the lists was killed. Each file is complete, in its old or new version.
    writeSkinConfigMd5(getFileMd5(folder, true, false));
    return true;
}

QString VuviziSkinUtil::getSkinConfigMd5() const
{
    krt::KPluginsSettings settings;
    return enterSkinCenter(settings).value("skinlistmd5").toString();
}

void VuviziSkinUtil::writeSkinConfigMd5(const QString& md5) const
{
    krt::KPluginsSettings settings;
    enterSkinCenter(settings).setValue("skinlistmd5", md5);
}

void VuviziSkinUtil::scanDir(const QString& dir, QStringList& files, bool recursive) const
{
    // Hidden files aren't listed without QDir::Hidden, so they don't affect the checksum. Files
    // are appended to what the list already contains.
    const QFileInfoList entries = QDir(dir).entryInfoList(QDir::AllEntries | QDir::NoDotAndDotDot);
    for (const QFileInfo& entry : entries) {
        if (!entry.isDir())
            files.append(dir + '/' + entry.fileName());
        else if (recursive && !entry.isSymLink()) // a link can refer to a folder above
            scanDir(entry.absoluteFilePath(), files, recursive);
    }
}

QString VuviziSkinUtil::getFileMd5(const QString& path, bool recursive, bool log) const
{
    QStringList files;
    // A path that doesn't exist is scanned like an empty folder. The result is then the checksum
    // of no data, not an empty string.
    if (QFileInfo(path).isFile())
        files.append(path);
    else
        scanDir(path, files, recursive);

    // Sorted independently of the user's language, because the order affects the checksum.
    QCollator collator{QLocale(QLocale::English)};
    // Numeric mode sorts "a2" before "a10". Changing this or the case setting can reorder the
    // files and so invalidate stored checksums.
    collator.setNumericMode(true);
    collator.setCaseSensitivity(Qt::CaseInsensitive);
    std::sort(files.begin(), files.end(), collator);
    return getMD5(files, log);
}

QString VuviziSkinUtil::getMD5(const QStringList& files, bool log) const
{
    // All files go into one hash, one after another. Only their contents and order count, not
    // their names.
    QCryptographicHash hash(QCryptographicHash::Md5);
    QByteArray buffer(ReadSize, Qt::Uninitialized);
    for (const QString& path : files) {
        if (path.endsWith(".zip"))
            continue;
        if (log)
            NuvoSkin::writeLog(QString("getMD5 path append:%1").arg(path));
        QFile file(path);
        if (!file.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
            continue;
        // Ends at 0 for the end of the file and at -1 for an error. A file of 500000 bytes is read
        // in pieces of 204800, 204800 and 90400.
        for (qint64 size; (size = file.read(buffer.data(), buffer.size())) > 0;)
            hash.addData(buffer.constData(), int(size));
    }
    const QString digest = QString::fromLatin1(hash.result().toHex());
    if (log)
        NuvoSkin::writeLog(QString("md5 result:%1").arg(digest));
    return digest;
}

bool VuviziSkinUtil::isFileMd5Equal(const QString& path, const QString& md5, bool recursive) const
{
    // Checked first, so that development mode doesn't read the files at all.
    if (getCommonSettingsValue("IsDevelopmentMode", false).toBool())
        return true;
    const QString calculated = getFileMd5(path, recursive, false);
    if (calculated == md5)
        return true;
    // For skin items, the checksum is then calculated a second time only for its log entries; the
    // result is ignored.
    NuvoSkin::writeLog(
        QString("md5 not equal, target:%1, calculated:%2 with filePath:%3 ").arg(md5, calculated, path));
    // Logs the files that are included.
    if (path.contains(getSkinItemsFolderName(), Qt::CaseInsensitive))
        getFileMd5(path, true, true);
    return false;
}

QString VuviziSkinUtil::retrieveSkinNameFromReg(const QString& key) const
{
    if (key.isEmpty() || !isSkinNameSaved())
        return QString();
    krt::KPluginsSettings settings;
    // The names are in the group "users" within the skin centre's group. saveSkinNameToReg() must
    // use the same nesting.
    enterSkinCenter(settings).beginGroup("users");
    return settings.value(key).toString();
}

void VuviziSkinUtil::saveSkinNameToReg(const QString& key, const QString& skinName) const
{
    // An empty name isn't stored, so it can't erase an earlier choice.
    if (key.isEmpty() || skinName.isEmpty() || !isSkinNameSaved())
        return;
    krt::KPluginsSettings settings;
    enterSkinCenter(settings).beginGroup("users");
    settings.setValue(key, skinName);
}

QVariant VuviziSkinUtil::getCommonSettingsValue(const QString& key, const QVariant& defaultValue) const
{
    // An empty key gives an invalid QVariant, not the default value.
    return key.isEmpty() ? QVariant() : krt::KCommonSettings().value(key, defaultValue);
}

bool VuviziSkinUtil::isFollowSystemTheme() const
{
    krt::KPluginsSettings settings;
    return enterSkinCenter(settings).value("followSystem", false).toBool();
}

bool VuviziSkinUtil::isLightTheme() const
{
    krt::KCommonSettings settings;
    settings.beginGroup("Preferences");
    // The setting is negated, so the result is false if nothing is stored.
    return !settings.value("darkmodeFromSystem", true).toBool();
}

bool VuviziSkinUtil::isProductReleaseVersion() const
{
    const QString type = krt::kcmc::value("VersionDescription", "type");
    // The stored version must equal the running one, so a value left by another version doesn't
    // count.
    return type.startsWith("release", Qt::CaseInsensitive) &&
           getCommonSettingsValue("productReleaseVer", QString()).toString() == krt::info::version();
}

QString VuviziSkinUtil::getClientType() const
{
    return QString::number(krt::kcmc::intValue("SkinUtilCustomClientType", "value"));
}

QString VuviziSkinUtil::getClientVersion() const
{
    // For example, "12.1.0" becomes "1210".
    return krt::info::version().remove('.');
}

QString VuviziSkinUtil::mavmiscPath() const
{
    return krt::dirs::frameworks() + "/mavmisc";
}
