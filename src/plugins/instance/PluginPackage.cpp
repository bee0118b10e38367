#include "plugins/instance/PluginPackage.h"

#include "platform/UnfinishedFile.h"
#include "platform/UseLock.h"
#include "platform/UserFolder.h"
#include "platform/WholeFile.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KSignature.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/archives/K7z.h"
#include "runtime/patching/CUpdateBinPatchManager.h"

#include <QDir>
#include <QDirIterator>
#include <QFileInfo>
#include <QScopeGuard>
#include <QTemporaryDir>

#include <filesystem>

namespace {

constexpr char PatchDescription[] = "Update.cfg";
constexpr int EnsembleFormats = 1;

// The codes for failed patches in reports.
constexpr char PatchNotProven[] = "25";
constexpr char PatchNotUnpacked[] = "30";
constexpr char PatchNotApplied[] = "40";
enum PatchProblem { NoBaseFolder = 102, NoPatchFolder = 103, NoTargetFolder = 104, NoFilesPatched = 111 };

using Result = PluginPackageResult;

Result failure(const PluginPackage& package, const QString& why, Result::Problem problem = Result::None)
{
    Result result;
    result.message = QString("%1 %2: %3").arg(package.attribute.name, package.attribute.version, why);
    result.problem = problem;
    return result;
}

bool doVerify(const PluginPackage& package)
{
    const QString key = KSignature::packageKey();
    if (package.isOnline)
        return KSignature::verify(package.data, key, KSignature::PackageLength);
    if (KSignature::verifyFile(package.path(), key, KSignature::PackageLength))
        return true;
    QFile::remove(package.path());
    return false;
}

// Returns whether the files belong to the plug-in and version. An attacker could otherwise replace the
// package by an older or another plug-in's one, which has a valid signature too.
bool isOfPlugin(const PluginPackage& package, const QString& folder, const QStringList& files)
{
    Attribute own;
    return !files.contains(AttributeFileName) || !readAttrPlgFile(folder, own) ||
           (own.name == package.attribute.name && own.version == package.attribute.version);
}

bool isOfPlugin(const PluginPackage& package, const QMap<QString, QByteArray>& files)
{
    if (!files.contains(AttributeFileName))
        return true;
    const QTemporaryDir folder;
    QFile record(folder.filePath(AttributeFileName));
    if (!record.open(QFile::WriteOnly) || record.write(files[AttributeFileName]) < 0)
        return false;
    record.close();
    return isOfPlugin(package, folder.path(), {AttributeFileName});
}

Result doUncompress(const PluginPackage& package, const QString& folder, QStringList& files)
{
    K7zError code = {};
    QString error;
    if (K7z::extractSync(package.path(), folder, "/", true, &code, &error, &files))
        return {true};
    Result result =
        failure(package, QString("the package can't be unpacked: error %1 %2").arg(int(code)).arg(error),
                QFile::exists(package.path()) ? Result::NotUnpacked : Result::NoPackage);
    if (result.problem == Result::NotUnpacked)
        result.details = QStringList{QString::number(code), error};
    result.patchCodes = QStringList{PatchNotUnpacked, QString::number(code), error};
    return result;
}

// Creates the new version by patching the one that the package names.
Result doApplyPatch(const PluginPackage& package, const QString& patchFolder, QStringList& files)
{
    const QString base = versionStoragePath(package.attribute.name, package.diffVersion, false);
    CUpdateBinPatchManager manager;
    manager.setInPlace(true);
    int code = 0;
    QString error;
    if (manager.setSourceDir(base) != patching::PatchDone)
        code = NoBaseFolder;
    else if (manager.setPatchDir(patchFolder) != patching::PatchDone)
        code = NoPatchFolder;
    else if (manager.setTargetDir(package.workingPath) != patching::PatchDone)
        code = NoTargetFolder;
    else if (manager.apply({}, EnsembleFormats) != patching::PatchDone)
        manager.getLastError(&code, &error);
    else if (files = manager.getUpdatedFiles(); files.isEmpty())
        code = NoFilesPatched;
    else
        return {true};
    Result result = failure(package, QString("the patch can't be applied: error %1 %2").arg(code).arg(error));
    result.patchCodes = QStringList{PatchNotApplied, QString::number(code), error};
    return result;
}

Result unpackAndPatch(const PluginPackage& package, QStringList& files)
{
    const QTemporaryDir patches;
    if (!patches.isValid())
        return failure(package, "can't create a temporary folder for the patch");
    QStringList unpacked;
    const Result result = doUncompress(package, patches.path(), unpacked);
    return result.ok ? doApplyPatch(package, patches.path(), files) : result;
}

// Moves all files to another folder on the same disk, which needs no room there. The record comes last,
// because a copy with a record is regarded as complete.
bool moveFiles(const QString& from, const QString& to)
{
    const QString record = from + '/' + AttributeFileName;
    bool areMoved = true;
    QDirIterator entries(from, QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot,
                         QDirIterator::Subdirectories);
    while (entries.hasNext()) {
        const QString source = entries.next();
        const QString target = to + source.mid(from.size());
        std::error_code error;
        if (source == record)
            continue;
        if (entries.fileInfo().isDir())
            areMoved &= platform::makeUserFolder(target);
        else
            std::filesystem::rename(QFile::encodeName(source).toStdString(),
                                    QFile::encodeName(target).toStdString(), error);
        areMoved &= !error;
    }
    return areMoved && QFile::rename(record, to + '/' + AttributeFileName);
}

// Deletes a copy. The record goes first, because a copy with a record is regarded as complete.
bool removeCopy(QDir copy)
{
    return (!copy.exists(AttributeFileName) || copy.remove(AttributeFileName)) && copy.removeRecursively();
}

// Replaces the copy by the complete one in the folder for it. If this is interrupted, the next call goes on.
bool replaceCopy(const QDir& folder)
{
    for (const char* name : {AttributeFileName, PluginOriginFileName})
        if (folder.exists(name) && !QFile::remove(folder.filePath(name)))
            return false;
    QDir next(folder.filePath(NextCopyFolderName));
    return moveFiles(next.path(), folder.path()) && next.removeRecursively();
}

// Writes all files to the disk. Otherwise, a power failure could leave empty files beside their record.
bool bringFilesToDisk(const QString& folder)
{
    const auto forEachFile = [&folder](const auto& write) {
        QDirIterator files(folder, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
        while (files.hasNext()) {
            QFile file(files.next());
            if (file.open(QFile::ReadOnly) && !write(file.handle()))
                return false;
        }
        return true;
    };
    forEachFile([](int file) {
        platform::beginToDisk(file);
        return true;
    });
    return forEachFile(platform::bringToDisk);
}

bool writeRecord(const PluginPackage& package, const QDir& folder, const QStringList& files)
{
    const QString origin = folder.filePath(PluginOriginFileName);
    if (package.origin.isEmpty())
        QFile::remove(origin);
    else
        platform::writeWholeFile(origin, package.origin);

    Attribute installed = package.attribute;
    installed.files = files;
    if (package.url.compare(installed.url, Qt::CaseInsensitive) != 0)
        installed.last_url = package.url;
    return writeAttrPlgFile(folder.path(), installed, package.diffVersion);
}

} // namespace

QString PluginPackage::path() const
{
    return workingPath + '/' + packageFileName(attribute);
}

PluginPackageResult installPluginPackage(const PluginPackage& package)
{
    if (package.attribute.name.isEmpty() || (package.workingPath.isEmpty() && !package.isOnline))
        return failure(package, "the name or version isn't valid as a folder name");
    if (!doVerify(package)) {
        Result result = failure(package, "the package's signature isn't valid", Result::NotProven);
        result.patchCodes = QStringList{PatchNotProven};
        return result;
    }
    if (package.size > 0 &&
        package.size != (package.isOnline ? package.data.size() : QFileInfo(package.path()).size()))
        return failure(package, "the package's size doesn't match the list", Result::NotProven);

    Result result{true};
    if (package.isOnline) {
        // The archive can be read although it is followed by a signature.
        if (!K7z::extractSync(package.data, &result.onlineFiles))
            return failure(package, "the package can't be unpacked", Result::NotUnpacked);
        return isOfPlugin(package, result.onlineFiles)
                   ? result
                   : failure(package, "the package is for another plug-in or version", Result::NotProven);
    }

    const QDir folder(package.workingPath);
    const QString record = folder.filePath(AttributeFileName);
    const bool isPatch = !package.diffVersion.isEmpty();
    // An existing copy can be used until the whole package has been unpacked, which may fail on a full disk.
    const bool isReplaced = !isPatch && QFile::exists(record);
    const QDir next(folder.filePath(NextCopyFolderName));
    QDir unpacked(isReplaced ? folder.filePath(UnpackingFolderName) : folder.path());
    const auto removeRest = qScopeGuard([&] { return isReplaced && unpacked.removeRecursively(); });
    if (isReplaced)
        unpacked.removeRecursively(); // from a program that was killed
    if (!platform::makeUserFolder(folder.path()) ||
        (!isReplaced && QFile::exists(record) && !QFile::remove(record)))
        return failure(package, "can't write to the plug-in's folder");
    QStringList files;
    result = isPatch ? unpackAndPatch(package, files) : doUncompress(package, unpacked.path(), files);
    if (!result.ok)
        return result;
    if (!isPatch && files.contains(PatchDescription))
        return failure(package, "the package is listed as complete but contains a patch",
                       Result::HiddenPatch);

    if (!isOfPlugin(package, unpacked.path(), files)) {
        QFile::remove(unpacked.filePath(AttributeFileName));
        return failure(package, "the package is for another plug-in or version", Result::NotProven);
    }
    if (!bringFilesToDisk(unpacked.path()) || !writeRecord(package, unpacked, files))
        return failure(package, "can't write the plug-in's record", Result::NotRecorded);
    if (!isReplaced) {
        removeCopy(next); // it is older
        return result;
    }
    {
        platform::UseLock lock;
        // Another program may be putting an earlier package in place.
        if (!lock.claim(next.path()) || !removeCopy(next) || !QDir().rename(unpacked.path(), next.path()) ||
            (package.replacing == PluginPackage::Immediately && !replaceCopy(folder)))
            return failure(package, "can't replace the plug-in's files");
    }
    if (package.replacing == PluginPackage::IfUnused)
        putNextCopyInPlace(folder.path());
    return result;
}

void putNextCopyInPlace(const QString& path)
{
    const QDir folder(path);
    const QString next = folder.filePath(NextCopyFolderName);
    if (!QFile::exists(next + '/' + AttributeFileName))
        return;
    platform::UseLock users;
    platform::UseLock lock;
    if (!users.claim(path) || !lock.claim(next))
        return;
    Attribute current;
    readAttrPlgFile(path, current);
    // A newer copy would bring an abandoned plug-in back.
    if (!current.abandon.isEmpty())
        removeCopy(next);
    else
        replaceCopy(folder);
}

void removeNextCopy(const QString& folder)
{
    const QString next = folder + '/' + NextCopyFolderName;
    platform::UseLock lock;
    if (lock.claim(next))
        removeCopy(next);
}
