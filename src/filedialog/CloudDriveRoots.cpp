#include "filedialog/CloudDriveRoots.h"

#include "core/PathHelpers.h"
#include "filedialog/NavigationEntry.h"
#include "platform/PathInside.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"

#include <QFileInfo>

#include <algorithm>

namespace {

// IDs of users, keyed by the root folder of their cloud drive.
using Roots = QMap<QString, QString>;

enum class Drive { Personal, Enterprise };

Roots rootsOf(Drive drive)
{
    Roots roots;
    krt::KVEKCloudSettings settings;
    settings.beginGroup("usercenter");
    for (const QString& userId : settings.childGroups()) {
        const char* const key = drive == Drive::Personal ? "vekDrivePersonalRoot" : "vekDriveEnterpriseRoot";
        const QString root = settings.value(userId + '/' + key).toString();
        if (!root.isEmpty())
            roots[root] = userId;
    }
    return roots;
}

// Returns the folder that the drive shows while nobody is signed in, or an empty string.
QString signedOutFolder()
{
    const QString folder = krt::KVEKCloudSettings().value("usercenter/vekdrive/NotLoginPagePath").toString();
    return QFileInfo(folder).isDir() ? folder : QString();
}

Roots allRoots()
{
    Roots roots = rootsOf(Drive::Personal);
    const Roots ofCompanies = rootsOf(Drive::Enterprise);
    for (auto root = ofCompanies.begin(); root != ofCompanies.end(); ++root)
        roots[root.key()] = root.value();
    const QString signedOut = signedOutFolder();
    if (!signedOut.isEmpty())
        roots[signedOut] = QString();
    return roots;
}

Roots::const_iterator rootOf(const QString& path, const Roots& roots)
{
    auto root = roots.begin();
    while (root != roots.end() && (path.isEmpty() || !corvane::isInsideFolder(path, root.key())))
        ++root;
    return root;
}

bool isSignedOut()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    return cloud && !cloud->isLogined();
}

// Returns a folder of the signed-in user's drive, or an empty string.
QString driveFolder(const QString& name, const QString& displayName)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud || !cloud->isLogined())
        return {};
    const QStringList folders = corvane::cloudLogin().vekDriveSyncPathList;
    for (const QString& folder : folders) {
        if (folder.endsWith(name) || folder.endsWith(displayName))
            return folder;
    }
    return {};
}

QString personalDrive()
{
    return driveFolder("VEK网盘", krt::product::getVEKDriveDisplayName());
}

constexpr char ShareFolderName[] = "共享文件夹";

QString shareFolder()
{
    const QString drive = personalDrive();
    if (drive.isEmpty())
        return {};
    const bool hasSpace =
        krt::KVEKCloudSettings().value("usercenter/vekdrive/shareFolderAppendQuadSpace", true).toBool();
    return drive + '/' + ShareFolderName + (hasSpace ? QString(QChar(0x2005)) : QString());
}

DialogPlace signedOutPlaceOr(const QString& folder)
{
    return DialogPlace(isSignedOut() ? signedOutFolder() : folder);
}

} // namespace

DialogPlace cloudDrivePersonalPlace()
{
    return signedOutPlaceOr(personalDrive());
}

DialogPlace cloudDriveShareFolderPlace()
{
    return signedOutPlaceOr(shareFolder());
}

bool cloudDriveIsShareFolder(const QString& path)
{
    return path.section('/', -1).startsWith(ShareFolderName) && path == shareFolder();
}

DialogPlace cloudDriveCompanyPlace(const QString& companyId, const QString& relativePath)
{
    const QString drive = driveFolder("VEK企业网盘", krt::product::getVEKEnterpriseDriveDisplayName());
    // The name is from the company's server, so it must not lead out of the drive.
    if (companyId.isEmpty() || drive.isEmpty() || !platform::leadsInside(relativePath))
        return {};
    return DialogPlace(drive + '/' + relativePath);
}

DialogPlace cloudDriveCompanySubfolderPlace(const QString& companyId, const QString& companyName,
                                            const QString& subfolder)
{
    if (companyName.isEmpty() || subfolder.isEmpty())
        return {};
    return cloudDriveCompanyPlace(companyId, companyName + '/' + subfolder);
}

int cloudDriveFolderType(const QString& path)
{
    if (!krt::product::isWin10VekDriveModeOn() || !isSignedOut() || !cloudDriveIsUnderRoot(path))
        return NavigationId::None;
    return NavigationId::PersonalCloud;
}

QString cloudDriveRootLookup(const QString& path)
{
    const Roots roots = allRoots();
    const auto root = rootOf(path, roots);
    return root == roots.end() ? QString() : root.value();
}

bool cloudDriveIsUnderRoot(const QString& path)
{
    const Roots roots = allRoots();
    return rootOf(path, roots) != roots.end();
}

bool cloudDriveIsNotLoginPath(const QString& path)
{
    const QString folder = signedOutFolder();
    return !folder.isEmpty() && !path.isEmpty() && corvane::isInsideFolder(path, folder);
}

QString cloudDriveSpaceOfPath(const QString& path)
{
    const Roots personal = rootsOf(Drive::Personal);
    if (rootOf(path, personal) != personal.end())
        return "个人文档";
    const Roots ofCompanies = rootsOf(Drive::Enterprise);
    const auto root = rootOf(path, ofCompanies);
    return root == ofCompanies.end() ? QString() : path.mid(root.key().size()).section('/', 1, 1);
}
