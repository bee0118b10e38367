#include "runtime/patching/CUpdateBinPatchManager.h"

#include "platform/PathInside.h"
#include "platform/UseLock.h"
#include "runtime/patching/FilePatcher.h"
#include "runtime/patching/PatchInstaller.h"

#include <QFileInfo>

#include <cerrno>

using namespace patching;

namespace {

// Large files of the suite that nearly every update changes. Patches can be based on the copies that the last
// update has saved.
const char* const DiffBases[] = {
    "sulohome/vek",
    "sulohome/plix",
    "sulohome/vorn",
    "sulohome/vekpdf",
    "sulohome/vekoffice",
    "sulohome/mavlaunch",
    "sulohome/mavmisc",
    "sulohome/vekupdate",
    "sulohome/quillcefpluginhost",
    "sulohome/libcorvane.so",
    "sulohome/libcorvane-widgets.so",
    "sulohome/libcorvane-features.so",
    "sulohome/libmavlog.so",
    "sulohome/cfgs/product.ini",
};

QString diffBaseOf(const QString& folder, const QString& name)
{
    return folder + "/utility/diffbase/" + name + "_bk";
}

// Saves copies that help later updates. Files that can't be copied are skipped.
void saveDiffBases(const QString& folder)
{
    for (const char* const name : DiffBases) {
        const QString file = folder + '/' + name;
        if (isExistingFile(file))
            copyFile(file, diffBaseOf(folder, name));
    }
}

PatchResult setExisting(QString& folder, const QString& path)
{
    if (!QFileInfo(path).isDir())
        return PatchFailed;
    folder = path;
    return PatchDone;
}

QString withSystemError(const QString& filename)
{
    return filename + ':' + QString::number(errorNumber(errno));
}

} // namespace

PatchResult CUpdateBinPatchManager::setTargetDir(const QString& path)
{
    return setExisting(m_targetDir, path);
}

PatchResult CUpdateBinPatchManager::setSourceDir(const QString& path)
{
    return setExisting(m_sourceDir, path);
}

PatchResult CUpdateBinPatchManager::setPatchDir(const QString& path)
{
    return createDirectoryTree(path) ? setExisting(m_patchDir, path) : PatchFailed;
}

PatchResult CUpdateBinPatchManager::apply(const PatchProgressCallback& progress, int diffMode)
{
    m_progress = progress;
    const PatchResult result = m_inPlace ? build(diffMode) : installStaged(diffMode);
    if (result == PatchDone)
        saveDiffBases(m_inPlace ? m_targetDir : m_sourceDir);
    if (result >= 0)
        m_errors.setProgress({}, result == PatchDone);
    return result;
}

QStringList CUpdateBinPatchManager::getUpdatedFiles() const
{
    QStringList files;
    for (const UpdateEntry& entry : m_entries) {
        if (entry.type == FileEntry && entry.op != otDelete)
            files.append(localPath(entry.filename));
    }
    return files;
}

void CUpdateBinPatchManager::getLastError(int* id, QString* description) const
{
    if (id)
        *id = m_errors.lastId();
    if (description)
        *description = m_errors.lastDesc();
}

// Installs the new files in the source folder when all of them are complete.
PatchResult CUpdateBinPatchManager::installStaged(int diffMode)
{
    // Two updates of the same folder at the same time would undo each other's changes.
    platform::UseLock lock;
    PatchInstaller installer(m_sourceDir, m_targetDir, m_patchDir, m_errors, m_progress);
    if (!lock.claim(m_sourceDir) || !installer.restoreInterrupted())
        return PatchFailed;
    PatchResult result = build(diffMode);
    if (result == PatchDone)
        result = installer.run(m_entries);
    if (result >= 0)
        deleteDirectoryTree(m_targetDir);
    return result;
}

// Creates the new files in the target folder.
PatchResult CUpdateBinPatchManager::build(int diffMode)
{
    if (m_patchDir.isEmpty() || readUpdateCfg(m_entries, m_patchDir + "/Update.cfg", m_errors) != PatchDone) {
        fail(111, {});
        return PatchFailed;
    }
    if (!prepareFolders())
        return PatchFailed;
    for (int i = 0; i < m_entries.size(); ++i) {
        const UpdateEntry& entry = m_entries[i];
        if (entry.type == FolderEntry)
            continue;
        QString full = m_targetDir + '/' + localPath(entry.filename);
        PatchProgress progress{int((i + 1) * qint64(100) / m_entries.size()), 0, full};
        if (m_progress)
            m_progress(&progress);
        toBackslashes(full);
        m_errors.setProgress(full, false);
        if (entry.op == otDelete)
            continue;
        if (!runEntry(entry, diffMode))
            return PatchFailed;
        progress.status = 100;
        if (m_progress)
            m_progress(&progress);
    }
    return PatchDone;
}

bool CUpdateBinPatchManager::prepareFolders()
{
    const QString source = QFileInfo(m_sourceDir).canonicalFilePath();
    const QString target = QFileInfo(m_targetDir).canonicalFilePath();
    // The folder for new files is deleted with all its content after an installation.
    const bool isInTheWay = !m_inPlace && !target.isEmpty() && source.startsWith(target + '/');
    if (m_targetDir == m_sourceDir || (!source.isEmpty() && source == target) || isInTheWay)
        return fail(144, m_sourceDir);
    if (!QFileInfo(m_sourceDir).isDir())
        return fail(145, m_sourceDir);
    if (!createDirectoryTree(m_targetDir))
        return fail(146, m_targetDir);

    // Checks all names before anything is changed.
    for (const UpdateEntry& entry : qAsConst(m_entries)) {
        for (const QString& folder : {m_targetDir, m_sourceDir, m_patchDir}) {
            if (platform::pathInside(folder, localPath(entry.filename)).isEmpty() ||
                platform::pathInside(folder, localPath(entry.fakename)).isEmpty())
                return fail(117, entry.filename);
        }
    }
    return true;
}

bool CUpdateBinPatchManager::runEntry(const UpdateEntry& entry, int diffMode)
{
    const QString newPath = platform::pathInside(m_targetDir, localPath(entry.filename));
    switch (entry.op) {
    case otAdd:
    case otForceAdd:
        return add(entry, newPath);
    case otChange:
    case otChangeForBackup:
        return change(entry, newPath, diffMode);
    case otCopy:
    case otCopyForBackup:
        return copy(entry, newPath);
    default:
        return fail(147, describeEntry(entry));
    }
}

bool CUpdateBinPatchManager::add(const UpdateEntry& entry, const QString& newPath)
{
    const QString data = platform::pathInside(m_patchDir, localPath(entry.filename));
    if (!isExistingFile(data))
        return fail(121, entry.filename);
    if (!createDirectoryTree(QFileInfo(newPath).path()))
        return fail(141, withSystemError(entry.filename));
    if (!copyFile(data, newPath))
        return fail(122, withSystemError(entry.filename));
    return hasNewContent(entry, newPath, 123);
}

bool CUpdateBinPatchManager::change(const UpdateEntry& entry, const QString& newPath, int diffMode)
{
    const QString patch = platform::pathInside(m_patchDir, localPath(entry.fakename));
    const QString old = oldFile(entry);
    if (!isExistingFile(patch) || !isExistingFile(old))
        return fail(124, entry.filename);
    if (!createDirectoryTree(QFileInfo(newPath).path()))
        return fail(142, withSystemError(entry.filename));
    clearWay(newPath);
    int code = 0;
    if (patchFile(old, newPath, patch, diffMode, m_progress, code) != PatchDone)
        return fail(125, entry.filename + ':' + describePatchFailure(newPath, patch, diffMode, code));
    // The new file stays executable if the old one was.
    copyPermissions(old, newPath);
    return hasNewContent(entry, newPath, 126);
}

bool CUpdateBinPatchManager::copy(const UpdateEntry& entry, const QString& newPath)
{
    const QString old = oldFile(entry);
    if (!isExistingFile(old))
        return fail(137, entry.filename);
    Md5Digest digest{};
    if (!fileMd5(old, digest) || digest != entry.oldMd5)
        return fail(138, entry.filename);
    if (!createDirectoryTree(QFileInfo(newPath).path()))
        return fail(143, withSystemError(entry.filename));
    if (!copyFile(old, newPath))
        return fail(139, withSystemError(entry.filename));
    return hasNewContent(entry, newPath, 140);
}

bool CUpdateBinPatchManager::hasNewContent(const UpdateEntry& entry, const QString& newPath, int errorId)
{
    Md5Digest digest{};
    const bool isRead = fileMd5(newPath, digest);
    return (isRead && digest == entry.newMd5) ||
           fail(errorId, md5MismatchText(entry.filename, entry.newMd5, digest));
}

QString CUpdateBinPatchManager::oldFile(const UpdateEntry& entry) const
{
    const QString name = localPath(entry.filename);
    const QString saved = diffBaseOf(m_sourceDir, name);
    return m_useDiffBase && isExistingFile(saved) ? saved : platform::pathInside(m_sourceDir, name);
}

bool CUpdateBinPatchManager::fail(int errorId, const QString& description)
{
    m_errors.setError(errorId, description);
    return false;
}
