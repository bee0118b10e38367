#include "runtime/patching/PatchInstaller.h"

#include "platform/PathInside.h"
#include "runtime/patching/FolderMirror.h"
#include "runtime/patching/PatchErrorRecord.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <algorithm>

namespace patching {

namespace {

bool renameFolder(const QString& from, const QString& to)
{
    return QDir().rename(from, to);
}

// Returns the path of a link beside the backup that leads to its installation. The next update in the same
// patch folder may be for another installation.
QString ownerLink(const QString& backup)
{
    return backup + ".of";
}

// Returns the path of a file in the installation that contains the path of the backup. It exists while the
// installation is incomplete. The next update may use another patch folder.
QString mark(const QString& installDir)
{
    return installDir + "/.update";
}

// Returns the installation's backup with this name, even if it was renamed, or an empty string if there is
// none.
QString backupOf(const QString& installDir, const QString& name)
{
    const QFileInfo backup(name);
    QFileInfoList candidates{backup};
    candidates += QDir(backup.path()).entryInfoList({backup.fileName() + ".unknown*"}, QDir::Dirs);
    for (const QFileInfo& candidate : std::as_const(candidates)) {
        if (candidate.isDir() && QFile::symLinkTarget(ownerLink(candidate.filePath())) == installDir)
            return candidate.filePath();
    }
    return {};
}

} // namespace

// Describes what the installation does for an entry, and the error that is recorded if it fails.
struct PatchInstaller::Placement
{
    UpdateEntryType type;
    UpdateOpType op;
    bool (PatchInstaller::*perform)(const UpdateEntry& entry) const;
    int errorId;
};

PatchInstaller::PatchInstaller(const QString& installDir, const QString& stagingDir, const QString& patchDir,
                               PatchErrorRecord& errors, const PatchProgressCallback& progress)
    : m_installDir(QFileInfo(installDir).canonicalFilePath())
    , m_stagingDir(stagingDir)
    , m_rollbackDir(QFileInfo(patchDir).canonicalFilePath() + "/RollBackDir")
    , m_errors(errors)
    , m_progress(progress)
{}

bool PatchInstaller::restoreInterrupted()
{
    if (m_installDir.isEmpty())
        return true;
    QFile begun(mark(m_installDir));
    if (begun.open(QFile::ReadOnly)) {
        const QString backup = backupOf(m_installDir, QString::fromUtf8(begun.readAll()));
        // Without a backup, either nothing was changed or everything was finished.
        if (!backup.isEmpty() && !rollBack(backup))
            return false;
        QFile::remove(begun.fileName());
    }
    return !QFileInfo(m_rollbackDir).isDir() || restore(m_rollbackDir);
}

// Renames a backup whose installation is unknown or missing, instead of deleting it. The installation may be
// on a drive that isn't mounted now.
bool PatchInstaller::restore(const QString& backup)
{
    const QString owner = QFile::symLinkTarget(ownerLink(backup));
    if (QFileInfo(owner).isDir())
        return owner == m_installDir && rollBack(backup);
    QString aside;
    for (int i = 1; aside.isEmpty() || QFileInfo::exists(aside); ++i)
        aside = backup + ".unknown" + QString::number(i);
    QFile::remove(ownerLink(aside));
    if ((!owner.isEmpty() && !QFile::link(owner, ownerLink(aside))) || !renameFolder(backup, aside))
        return false;
    QFile::remove(ownerLink(backup));
    return true;
}

PatchResult PatchInstaller::run(const QVector<UpdateEntry>& entries)
{
    if (!backUp())
        return PatchFailed;
    // While the backup has its name, the installation can be undone, so it isn't finished.
    const bool isDone = applyEntries(entries) == PatchDone && removeBackup(m_rollbackDir);
    const bool isWhole = isDone || rollBack(m_rollbackDir);
    if (isWhole)
        QFile::remove(mark(m_installDir));
    return isDone ? PatchDone : isWhole ? PatchRolledBack : PatchFailed;
}

// Renames the backup to its final name when it is complete, so that a backup with this name can be trusted.
bool PatchInstaller::backUp()
{
    report(-1, 0, "Back up...");
    const QString unfinished = m_rollbackDir + ".new";
    // A folder can't contain its own backup.
    const bool isPossible = !m_rollbackDir.startsWith(m_installDir + '/');
    QFile::remove(ownerLink(m_rollbackDir));
    // Written before the folder is copied, so that restoring the copy keeps this file. Without permission to
    // write it, only the patch folder refers to the backup. An incomplete file is harmless, because nothing
    // was changed yet.
    if (QFile begun(mark(m_installDir)); isPossible && begun.open(QFile::WriteOnly))
        begun.write(m_rollbackDir.toUtf8());
    const bool isBackedUp =
        isPossible && deleteDirectoryTree(unfinished) && mirrorFolder(m_installDir, unfinished) &&
        QFile::link(m_installDir, ownerLink(m_rollbackDir)) && renameFolder(unfinished, m_rollbackDir);
    report(-1, 100, "Back up...");
    if (!isBackedUp)
        QFile::remove(mark(m_installDir));
    return isBackedUp;
}

bool PatchInstaller::rollBack(const QString& backup)
{
    report(-1, 0, "Roll back...");
    const bool isRestored = mirrorFolder(backup, m_installDir);
    report(-1, 100, "Roll back...");
    return isRestored && removeBackup(backup);
}

bool PatchInstaller::removeBackup(const QString& backup)
{
    report(-1, 0, "Remove Backup files...");
    const QString unneeded = backup + ".old";
    const bool isGone = deleteDirectoryTree(unneeded) && renameFolder(backup, unneeded);
    if (isGone) {
        QFile::remove(ownerLink(backup));
        deleteDirectoryTree(unneeded);
    }
    report(-1, 100, "Remove Backup files...");
    return isGone;
}

PatchResult PatchInstaller::applyEntries(const QVector<UpdateEntry>& entries)
{
    static const Placement placements[] = {
        {FolderEntry, otAdd, &PatchInstaller::createDir, 131},
        {FolderEntry, otDelete, &PatchInstaller::deleteDir, 132},
        {FileEntry, otAdd, &PatchInstaller::addFile, 133},
        {FileEntry, otChange, &PatchInstaller::changeFile, 134},
        {FileEntry, otChangeForBackup, &PatchInstaller::changeFile, 134},
        {FileEntry, otDelete, &PatchInstaller::removeFile, 135},
        {FileEntry, otForceAdd, &PatchInstaller::addFile, 136},
    };
    report(0, -1, {});
    // An update without any files is an error.
    PatchResult result = PatchFailed;
    for (int i = 0; i < entries.size(); ++i) {
        const UpdateEntry& entry = entries[i];
        const int percent = int((i + 1) * qint64(100) / entries.size());
        report(percent, 0, entry.filename);
        const auto placement =
            std::find_if(std::begin(placements), std::end(placements), [&entry](const Placement& candidate) {
                return candidate.type == entry.type && candidate.op == entry.op;
            });
        if (placement != std::end(placements)) {
            if (!(this->*placement->perform)(entry)) {
                m_errors.setError(placement->errorId, entry.filename);
                return PatchFailed;
            }
            result = PatchDone;
        }
        report(percent, 100, entry.filename);
    }
    return result;
}

void PatchInstaller::report(int percent, int status, const QString& text) const
{
    const PatchProgress progress{percent, status, text};
    if (m_progress)
        m_progress(&progress);
}

bool PatchInstaller::createDir(const UpdateEntry& entry) const
{
    const QString path = installed(entry.filename);
    return !path.isEmpty() && createDirectoryTree(path);
}

bool PatchInstaller::deleteDir(const UpdateEntry& entry) const
{
    const QString path = installed(entry.filename);
    return !path.isEmpty() && deleteDirectoryTree(path);
}

bool PatchInstaller::addFile(const UpdateEntry& entry) const
{
    return place(entry.filename, entry.filename);
}

bool PatchInstaller::changeFile(const UpdateEntry& entry) const
{
    return place(entry.filename, entry.fakename);
}

bool PatchInstaller::removeFile(const UpdateEntry& entry) const
{
    const QString path = installed(entry.filename);
    return !path.isEmpty() && (!isExistingFile(path) || QFile::remove(path));
}

bool PatchInstaller::place(const QString& name, const QString& installName) const
{
    const QString source = platform::pathInside(m_stagingDir, localPath(name));
    const QString target = installed(installName);
    return isExistingFile(source) && !target.isEmpty() && createDirectoryTree(QFileInfo(target).path()) &&
           placeFile(source, target);
}

QString PatchInstaller::installed(const QString& name) const
{
    return platform::pathInside(m_installDir, localPath(name));
}

} // namespace patching
