/*
 * Converts between three ways to name a cloud file: its local path, its path relative to a root
 * folder, and an ID made from both the root and that relative path. Nothing is cached here, so
 * results follow the signed-in user, the settings and the drive mode at the time of the call.
 * Lookups choose a root, check that the path lies in it, and let one helper fill in the item. The
 * rest brings edited copies from the user's cache back into the drive, guided by the time of a
 * hidden mark.
 */
#include "Drive.h"

#include "CloudService.h"

#include "core/PathHelpers.h"
#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "platform/WholeFile.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/KCachePathMaker.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QDir>
#include <QDirIterator>

#include <algorithm>

namespace {

constexpr char CompanyDocuments[] = "My Company Doc";
constexpr char TeamDocuments[] = "Team Doc";
// The invisible character at the end distinguishes the folder from one that the user has created.
constexpr char ShareFolder[] = "共享文件夹\u2005";

enum class Root { Personal, Companies };

// An empty result means that there is no such root: without the drive mode, companies have none. A
// name appended to an empty result would give a path at the file system's root.
QString folderOf(Root root)
{
    const KCachePathMaker& folders = KCachePathMaker::getInstance();
    const QString userId = CloudService::userId();
    if (!krt::product::isWin10VekDriveModeOn())
        return root == Root::Personal ? folders.getUserSyncFileRootPath(userId) : QString();
    return root == Root::Personal ? folders.getPersonalDrivePathByUserId(userId)
                                  : folders.getEnterpriseDrivePathByUserId(userId);
}

// Makes a decimal ID from a text, the same one for the same text. Twelve hexadecimal digits are 48
// bits, so the number is at most 281474976710655, which fits a signed 64-bit integer and can't
// become negative.
QString numberOf(const QString& name)
{
    const QByteArray hash = QCryptographicHash::hash(name.toUtf8(), QCryptographicHash::Md5).toHex();
    return QString::number(hash.left(12).toLongLong(nullptr, 16));
}

DriveItem item(Root root, const QString& cloudPath)
{
    DriveItem found;
    found.path = folderOf(root) + '/' + cloudPath;
    found.cloudPath = cloudPath;
    // The first letter tells itemOf() which root to use. The user's own "a.txt" becomes "pa.txt"
    // and then "cGEudHh0". The ID is thus bound to the path, and a renamed file gets another one.
    found.fileId = QString::fromLatin1(
        ((root == Root::Personal ? 'p' : 'c') + cloudPath).toUtf8().toBase64(QByteArray::Base64UrlEncoding));
    if (root == Root::Personal) {
        found.companyId = "0";
        found.groupId = numberOf(CloudService::userId());
        return found;
    }
    // In "Acme/Team Doc/a.txt", the company is "Acme" and the group is "Team Doc". The company's
    // present name and its folder's name both lead to its ID. The group's number is made from that
    // ID, so it survives a new company name.
    const QString companyName = cloudPath.section('/', 0, 0);
    for (const DriveCompany& company : drive::companies()) {
        if (company.name == companyName || company.folder == companyName)
            found.companyId = company.id;
    }
    found.groupName = cloudPath.section('/', 1, 1);
    found.groupId = numberOf(found.companyId + '/' + found.groupName);
    return found;
}

// Returns the path of a hidden file that has the modification time that the copy and the cloud's file had
// when the copy was made.
QString markBeside(const QString& copy)
{
    return QFileInfo(copy).path() + "/.downloaded";
}

// Saves the copy in the folder, under a name that isn't used there yet.
bool saveIn(const QString& folder, const QFileInfo& copy)
{
    const QString suffix = copy.suffix().isEmpty() ? QString() : '.' + copy.suffix();
    QString path;
    // For "report.docx", this tries "report(1).docx", then "report(2).docx" and so on. One call of
    // arg() inserts the four texts together, so a "%2" inside a file name stays as it is.
    for (int number = 1; path.isEmpty() || QFileInfo::exists(path); ++number)
        path = QString("%1/%2(%3)%4").arg(folder, copy.completeBaseName(), QString::number(number), suffix);
    return QFile::copy(copy.filePath(), path);
}

QString folderKey(const QString& companyId)
{
    return "usercenter/" + CloudService::userId() + "/companyFolders/" + companyId;
}

// Stops at the first file. Empty folders don't count, because prepare() creates some for a company
// by itself.
bool hasFiles(const DriveCompany& company)
{
    const QString root = folderOf(Root::Companies);
    return !root.isEmpty() &&
           QDirIterator(root + '/' + company.folder, QDir::Files, QDirIterator::Subdirectories).hasNext();
}

} // namespace

void drive::prepare()
{
    if (!krt::product::isWin10VekDriveModeOn())
        return;
    const QDir personal(folderOf(Root::Personal));
    platform::makeUserFolder(personal.filePath(ShareFolder));
    const QDir ofCompanies(folderOf(Root::Companies));
    for (const DriveCompany& company : companies()) {
        // Keeps the folder's name under the company's ID. If "Acme" is later called "Apex",
        // companies() still returns the folder "Acme", and the link "Apex" leads to it.
        krt::KVEKCloudSettings().setValue(folderKey(company.id), company.folder);
        platform::makeUserFolder(ofCompanies.filePath(company.folder + '/' + CompanyDocuments));
        platform::makeUserFolder(ofCompanies.filePath(company.folder + '/' + TeamDocuments));
        // Does nothing unless the company has a new name.
        QFile::link(company.folder, ofCompanies.filePath(company.name));
    }
}

QVector<DriveCompany> drive::companies()
{
    QVector<DriveCompany> found;
    kacctoutsdk::IAccount* const account = CloudService::account();
    if (!account)
        return found;
    for (const kacctoutsdk::AccountListItem& item : account->accountList()) {
        const bool isKnown = std::any_of(found.begin(), found.end(), [&](const DriveCompany& company) {
            return company.id == item.companyId;
        });
        // An ID that is empty or not a number converts to 0, so it is skipped. The name has to
        // work as a single folder name. Several accounts can share a company, which is listed
        // once.
        if (item.companyId.toLongLong() <= 0 || !platform::isPlainFileName(item.companyName) || isKnown)
            continue;
        const QString folder =
            krt::KVEKCloudSettings().value(folderKey(item.companyId), item.companyName).toString();
        const DriveCompany company{item.companyId, item.companyName, folder};
        if (item.isCurrent || hasFiles(company))
            found.append(company);
    }
    return found;
}

DriveItem drive::companyDocuments(const QString& companyId)
{
    for (const DriveCompany& company : companies()) {
        if (company.id == companyId)
            return item(Root::Companies, company.name + '/' + CompanyDocuments);
    }
    return {};
}

DriveItem drive::personalItem(const QString& cloudPath)
{
    const QString root = folderOf(Root::Personal);
    if (root.isEmpty() || (!cloudPath.isEmpty() && platform::pathInside(root, cloudPath).isEmpty()))
        return {};
    DriveItem found = item(Root::Personal, cloudPath);
    if (cloudPath.isEmpty())
        found.path = root;
    return found;
}

DriveItem drive::itemAt(const QString& path)
{
    for (const Root root : {Root::Personal, Root::Companies}) {
        const QString folder = folderOf(root);
        // A root itself isn't an item of the drive, so its own path gives an empty result.
        if (!folder.isEmpty() && path != folder && corvane::isInsideFolder(path, folder))
            return item(root, QDir(folder).relativeFilePath(path));
    }
    return {};
}

// Returns a digest, because IDs become longer with the file's path, and names of folders are limited.
QString drive::copyFolderName(const QString& fileId)
{
    return QCryptographicHash::hash(fileId.toUtf8(), QCryptographicHash::Md5).toHex();
}

QString drive::folderToOpen(const DriveItem& file)
{
    const QFileInfo original(file.path);
    const QFileInfo copy(KCachePathMaker::getInstance().getUserCacheFileRootPath(CloudService::userId()) +
                         '/' + copyFolderName(file.fileId) + '/' + original.fileName());
    if (!isEdited(copy))
        return original.path();
    // If the cloud's file has changed, too, both versions are kept.
    const QFileInfo mark(markBeside(copy.filePath()));
    QFile edited(copy.filePath());
    // The copy replaces the cloud's file only if that file still has the mark's time. A deleted
    // file has no valid time, so it counts as changed, and the copy is saved under a numbered
    // name.
    const bool isReplaced = original.lastModified() == mark.lastModified() && original.isWritable() &&
                            edited.open(QFile::ReadOnly) &&
                            platform::writeWholeFile(file.path, platform::contentOf(edited));
    if (!isReplaced && !saveIn(original.path(), copy))
        return copy.path();
    // The drive contains the changes by now, so the copy can go. Before this point, a failure has
    // to leave it in place.
    edited.remove();
    return original.path();
}

bool drive::isEdited(const QFileInfo& copy)
{
    const QFileInfo mark(markBeside(copy.filePath()));
    return copy.exists() && mark.exists() && copy.lastModified() != mark.lastModified();
}

bool drive::removeCopies(const QString& folder)
{
    bool isDone = true;
    QDirIterator files(folder, QDir::Files | QDir::Hidden | QDir::System, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QString file = files.next();
        // The mark is the file for which markBeside() returns its own path. Removal stands before
        // isDone in the condition, so that one failure doesn't keep the remaining files from being
        // deleted.
        isDone = (file == markBeside(file) || QFile::remove(file)) && isDone;
    }
    return isDone;
}

DriveItem drive::itemOf(const QString& fileId)
{
    const QString name =
        QString::fromUtf8(QByteArray::fromBase64(fileId.toLatin1(), QByteArray::Base64UrlEncoding));
    const Root root = name.startsWith('p') ? Root::Personal : Root::Companies;
    const QString path = platform::pathInside(folderOf(root), name.mid(1));
    return path.isEmpty() ? DriveItem() : item(root, name.mid(1));
}

QVector<DriveItem> drive::roots()
{
    QVector<DriveItem> found;
    const QString folder = folderOf(Root::Companies);
    if (folder.isEmpty())
        return found;
    // This entry is the folder above the companies. Its cloudPath is a name to display, not a path
    // that can be looked up.
    DriveItem all;
    all.path = folder;
    all.cloudPath = krt::product::getVEKEnterpriseDriveDisplayName();
    found.append(all);
    for (const DriveCompany& company : companies())
        found << item(Root::Companies, company.name) << item(Root::Companies, company.folder);
    return found;
}
