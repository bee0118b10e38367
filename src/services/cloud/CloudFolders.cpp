#include "services/cloud/CloudFolders.h"

#include "core/DataFolders.h"
#include "platform/IniFormat.h"
#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"

#include <QDir>
#include <QFileInfo>
#include <QTemporaryDir>
#include <QTemporaryFile>

#include <cerrno>
#include <filesystem>
#include <tuple>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace KCachePathMakerHelper {

namespace {

std::filesystem::path pathOf(const QString& path)
{
    return QFile::encodeName(path).toStdString();
}

QString installFolder()
{
    using krt::settings::queryString;
    const QString path = "Software/Halvane/Divive/6.0/Common";
    const bool isFromMachineOnly = krt::kcmc::support("PdfVekLiveSulohomePath") &&
                                   krt::kcmc::enable("sulohomePathReadFromHKEY_LOCAL_MACHINE");
    QString root;
    if (!isFromMachineOnly)
        root = queryString(QSettings::UserScope, path, "InstallRoot");
    if (root.isEmpty() && (isFromMachineOnly || !krt::kcmc::support("PdfVekLiveSulohomePath")))
        root = queryString(QSettings::SystemScope, path, "InstallRoot");
    return root.isEmpty() ? QString() : root + "/sulohome";
}

QString domainConfigFile()
{
    static const QString path = [] {
        const QString installed = installFolder();
        return (installed.isEmpty() ? krt::dirs::resources() : installed) + "/cfgs/domain_zarn.cfg";
    }();
    return path;
}

// Returns the section of the configuration for the user's region: the host of the service's own country, or
// "default".
QString regionSection(const QString& language)
{
    static const bool isForced = krt::kcmc::boolValue("ZarnSettings", "ForceDefaultRegion");
    const QString primaryHost = krt::kcmc::value("ZarnSettings", "PrimaryHost");
    if (isForced || primaryHost.isEmpty())
        return "default";
    const bool isPrimary = krt::kcmc::support("I18nVersion") || language.isEmpty() ||
                           QStringList{"zh_CN", "zh_TW", "en_US"}.contains(
                               QString(language).replace('-', '_'), Qt::CaseInsensitive);
    return isPrimary ? primaryHost : "default";
}

QString dataFolderIn(const QString& section)
{
    QFile file(domainConfigFile());
    QString name;
    if (!file.open(QFile::ReadOnly))
        return name;
    platform::parseIni(file.readAll(), file.fileName(), "cloud folders",
                       [&](const QString& group, const QString& key, const QVariant& value) {
                           if (group == section && key.compare("datadir", Qt::CaseInsensitive) == 0)
                               name = value.toString();
                       });
    // The name must be that of a folder within the user's data.
    return platform::leadsInside(name) ? name : QString();
}

// Returns the name of the folder for the service's region. The service can have chosen a region for this
// user.
QString dataDirName()
{
    const QString chosen = corvane::cloudUserInfoDir("domainSection", QString());
    const QStringList languages = krt::i18n::userLanguages(true);
    QString name = dataFolderIn(chosen.isEmpty() ? regionSection(languages.value(0, "en_US")) : chosen);
    if (name.isEmpty() && !chosen.isEmpty())
        name = dataFolderIn("default");
    return name.isEmpty() ? "default" : name;
}

QString fileCacheRoot(bool isRoaming)
{
    const QString folder = corvane::userDataDir(isRoaming) + '/' + dataDirName();
    corvane::ensureDirectory(folder);
    return folder + "/filecache";
}

// Creates the folder with the group and permissions of the one around it. It has a temporary name until then,
// because other users may be signing in, who may also be creating it.
void makeSharedFolder(const QString& path)
{
    const QTemporaryDir folder(path + "-XXXXXX");
    const QByteArray name = QFile::encodeName(folder.path());
    struct stat around;
    if (!folder.isValid() || ::stat(QFile::encodeName(parentFolder(path)), &around) != 0)
        return;
    platform::leaveToUser(name);
    // Fails in a folder that is open to everybody, where the group doesn't matter.
    std::ignore = ::chown(name, uid_t(-1), around.st_gid);
    const QByteArray target = QFile::encodeName(path);
    const bool isReady = ::chmod(name, around.st_mode & ALLPERMS) == 0;
    // Network drives can't protect an existing folder.
    if (isReady && ::renameat2(AT_FDCWD, name, AT_FDCWD, target, RENAME_NOREPLACE) != 0 && errno == EINVAL)
        ::rename(name, target);
}

// Creates the folder for the home's owner, also if root runs this program.
void makePrivateFolder(const QByteArray& path)
{
    struct stat home;
    if (::mkdir(path, S_IRWXU) == 0 && ::geteuid() == 0 &&
        ::stat(QFile::encodeName(homeFolder()), &home) == 0)
        std::ignore = ::lchown(path, home.st_uid, home.st_gid);
}

} // namespace

bool makeCloudFolder(const QString& path)
{
    const QString shared = configuredCloudFilesPath();
    const bool isInShared = !shared.isEmpty() && parentFolder(path) == shared;
    if ((isInShared || path == shared) && !pathExists(shared))
        makeSharedFolder(shared);
    if (isInShared)
        makePrivateFolder(QFile::encodeName(path));
    return platform::makeUserFolder(path);
}

bool checkPathWritable(const QString& path)
{
    if (path.isEmpty()) {
        writeLog("KCachePathMakerHelper::checkPathWritable", "path is empty");
        return false;
    }
    if (!path.startsWith('/') || path.startsWith("//")) {
        writeLog("KCachePathMakerHelper::checkPathWritable", "path start with separator");
        return false;
    }
    const bool exists = makeCloudFolder(path);
    errno = 0;
    const QTemporaryDir probe(path + "/probe-XXXXXX");
    // While the disk is full, the folder still contains the user's files, so no other one must replace it.
    if (exists && !probe.isValid() && (errno == ENOSPC || errno == EDQUOT))
        return true;
    if (!exists || !probe.isValid()) {
        writeLog("KCachePathMakerHelper::checkPathWritable", QString("mkpath %1 fail").arg(path));
        return false;
    }
    if (!krt::product::isWin10VekDriveModeOn())
        return true;
    QTemporaryFile file(path + "/tmp");
    const bool isOpen = file.open();
    writeLog("KCachePathMakerHelper::checkPathWritable",
             isOpen ? "create file succeed" : "create file failed, " + file.fileTemplate());
    return isOpen;
}

bool isEmptyFolder(const QString& path)
{
    if (path.isEmpty())
        return false;
    if (!pathExists(path))
        return true;
    std::error_code error;
    const std::filesystem::directory_iterator entries(pathOf(path), error);
    if (error) {
        writeLog("KCachePathMakerHelper::isEmptyFolder", QString("open %1 failed").arg(path));
        return false;
    }
    return entries == std::filesystem::directory_iterator();
}

bool pathExists(const QString& path)
{
    std::error_code error;
    return std::filesystem::symlink_status(pathOf(path), error).type() !=
           std::filesystem::file_type::not_found;
}

QString parentFolder(const QString& path)
{
    const QString whole = path.endsWith('/') ? path.chopped(1) : path;
    const int last = whole.lastIndexOf('/');
    return last < 0 ? whole : whole.left(last);
}

QString uniqueChildName(const QString& folder, const QString& name)
{
    constexpr int most = 50;
    const QDir parent(folder);
    if (!parent.exists(name))
        return name;
    QString candidate;
    for (int number = 1; number <= most; ++number) {
        candidate = QString("%1_%2").arg(name).arg(number);
        if (!parent.exists(candidate))
            return candidate;
    }
    return uniqueChildName(folder, candidate);
}

QString homeFolder()
{
    return QDir::homePath();
}

QString localFileCacheRoot()
{
    return fileCacheRoot(false);
}

QString roamingFileCacheRoot()
{
    return fileCacheRoot(true);
}

QString defaultCloudFilesRoot()
{
    const QString root = homeFolder() + "/VEK Cloud Files";
    return checkPathWritable(root) ? root : localFileCacheRoot();
}

QString configuredCloudFilesPath()
{
    const QString chosen = krt::kcmc::value("CloudFilePath", "rootPath");
    return chosen.isEmpty() ? QString() : QDir::cleanPath(chosen + "/VEK Cloud Files");
}

QString configuredCloudFilesRoot()
{
    const QString root = configuredCloudFilesPath();
    return !root.isEmpty() && checkPathWritable(root) ? root : QString();
}

QString companySyncFolder(const QString& userId, const QString& userName)
{
    const QString suffix = QObject::tr(" cloud file");
    const QDir base(roamingFileCacheRoot());
    const QString byId = base.filePath(userId + suffix);
    // Characters that some operating systems of the suite don't allow, so that the folder can be used on all
    // of them.
    constexpr char forbidden[] = "\\<>:\"/|?*";
    const bool isPossible =
        !userName.isEmpty() && std::none_of(userName.begin(), userName.end(), [&](QChar character) {
            return QLatin1String(forbidden).contains(character);
        });
    const QString byName = base.filePath(userName + suffix);
    const QString folder = isPossible && !pathExists(byName) ? byName : byId;
    if (corvane::ensureDirectory(folder))
        return folder;
    corvane::ensureDirectory(byId);
    return byId;
}

QString defaultSyncFolder(const QString& userId)
{
    const QString folder = defaultCloudFilesRoot() + '/' + userId;
    return checkPathWritable(folder) ? folder : QString();
}

void writeLog(const char* function, const QString& message, int line)
{
    KxLoggerLite::writeError("KCachePathMaker", QString("%1:%2 %3").arg(function).arg(line).arg(message));
}

} // namespace KCachePathMakerHelper
