#include "plugins/instance/PluginPackage.h"

#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KSignature.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/K7z.h"
#include "runtime/patching/CUpdateBinPatchManager.h"

#include <QDir>
#include <QFileInfo>
#include <QTemporaryDir>
#include <QUrl>

namespace {

constexpr char PatchDescription[] = "Update.cfg";
constexpr int EnsembleFormats = 1;

// The numbers are those of the reports.
enum Failure { NotProven = 1, NoPackage = 2, NotUnpacked = 3, NotRecorded = 4, HiddenPatch = 6 };

PluginPackageResult failure(const PluginPackage& package, const QString& why, int code = 0,
                            const QStringList& patchCodes = {})
{
    PluginPackageResult result;
    result.message = QString("%1 %2: %3").arg(package.attribute.name, package.attribute.version, why);
    result.isProven = code != NotProven;
    result.code = code;
    if (!package.diffVersion.isEmpty())
        result.patchCodes = patchCodes;
    return result;
}

bool isProven(const PluginPackage& package)
{
    const QString key = KSignature::packageKey();
    if (package.isOnline)
        return KSignature::verify(package.data, key, KSignature::PackageLength);
    if (KSignature::verifyFile(package.path(), key, KSignature::PackageLength))
        return true;
    QFile::remove(package.path());
    return false;
}

// Whoever answers for the server may have an older package, or another plug-in's, with a right signature.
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

bool unpack(const PluginPackage& package, const QString& folder, QStringList& files, QString& error)
{
    K7zError code = {};
    if (K7z::extractSync(package.path(), folder, "/", true, &code, &error, &files))
        return true;
    error = QString("it can't be unpacked, %1 %2").arg(int(code)).arg(error);
    return false;
}

// Makes the new version of the one that the package names.
bool patch(const PluginPackage& package, QStringList& files, QString& error)
{
    const QTemporaryDir patches;
    QStringList unpacked;
    if (!patches.isValid() || !unpack(package, patches.path(), unpacked, error))
        return false;
    const QString base =
        versionStoragePath(package.attribute.name, package.diffVersion, package.isBaseInstalled);
    CUpdateBinPatchManager manager;
    manager.setInPlace(true);
    const bool isSetUp = manager.setSourceDir(base) == patching::PatchDone &&
                         manager.setPatchDir(patches.path()) == patching::PatchDone &&
                         manager.setTargetDir(package.workingPath) == patching::PatchDone;
    if (isSetUp && manager.apply({}, EnsembleFormats) == patching::PatchDone) {
        files = manager.getUpdatedFiles();
        error = "the patch names no files";
        return !files.isEmpty();
    }
    int code = 0;
    manager.getLastError(&code, &error);
    error = QString("it can't be patched, %1 %2").arg(code).arg(error);
    return false;
}

} // namespace

QString PluginPackage::path() const
{
    return workingPath + "/download." + QFileInfo(QUrl(attribute.url).path()).suffix();
}

PluginPackageResult installPluginPackage(const PluginPackage& package)
{
    if (package.attribute.name.isEmpty() || (package.workingPath.isEmpty() && !package.isOnline))
        return failure(package, "there is no folder for it");
    if (!isProven(package))
        return failure(package, "its signature is wrong", NotProven, {"25"});
    if (package.size > 0 &&
        package.size != (package.isOnline ? package.data.size() : QFileInfo(package.path()).size()))
        return failure(package, "it is as large as another one", NotProven);

    PluginPackageResult result{true};
    if (package.isOnline) {
        // The signature behind the archive doesn't disturb.
        if (!K7z::extractSync(package.data, &result.onlineFiles))
            return failure(package, "it can't be unpacked", NotUnpacked);
        return isOfPlugin(package, result.onlineFiles) ? result
                                                       : failure(package, "it is another one", NotProven);
    }

    const QDir folder(package.workingPath);
    const QString record = folder.filePath(AttributeFileName);
    if (!folder.mkpath(".") || (QFile::exists(record) && !QFile::remove(record)))
        return failure(package, "its folder can't be changed");
    QStringList files;
    QString error;
    if (package.diffVersion.isEmpty()) {
        if (!unpack(package, folder.path(), files, error))
            return failure(package, error, QFile::exists(package.path()) ? NotUnpacked : NoPackage);
        if (files.contains(PatchDescription))
            return failure(package, "it says that it is whole and is a patch", HiddenPatch);
    } else if (!patch(package, files, error)) {
        return failure(package, error, 0, {"40", error});
    }

    if (!isOfPlugin(package, folder.path(), files)) {
        QFile::remove(record);
        return failure(package, "it is another one", NotProven);
    }

    Attribute installed = package.attribute;
    installed.files = files;
    if (package.url.compare(installed.url, Qt::CaseInsensitive) != 0)
        installed.last_url = package.url;
    if (!writeAttrPlgFile(folder.path(), installed, package.diffVersion))
        return failure(package, "its record can't be written", NotRecorded);
    return result;
}
