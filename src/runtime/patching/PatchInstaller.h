#pragma once

#include "runtime/patching/PatchProgress.h"
#include "runtime/patching/UpdateEntry.h"

namespace patching {

class PatchErrorRecord;

// Installs the files of an update over a folder: after a run the folder is as the entries say, or as it was.
// Even a run that was killed leaves a whole backup, from which the next one restores the folder first.
class PatchInstaller
{
public:
    PatchInstaller(const QString& installDir, const QString& stagingDir, const QString& patchDir,
                   PatchErrorRecord& errors, const PatchProgressCallback& progress);

    // Undoes an installation that was cut off; true when there is none or all is as it was.
    bool restoreInterrupted();
    PatchResult run(const QVector<UpdateEntry>& entries);

private:
    struct Placement;

    bool backUp();
    bool restore(const QString& backup);
    bool rollBack(const QString& backup);
    bool removeBackup(const QString& backup);
    PatchResult applyEntries(const QVector<UpdateEntry>& entries);
    void report(int percent, int status, const QString& text) const;

    bool createDir(const UpdateEntry& entry) const;
    bool deleteDir(const UpdateEntry& entry) const;
    bool addFile(const UpdateEntry& entry) const;
    bool changeFile(const UpdateEntry& entry) const;
    bool removeFile(const UpdateEntry& entry) const;
    bool place(const QString& name, const QString& installName) const;
    QString installed(const QString& name) const;

    const QString m_installDir;
    const QString m_stagingDir;
    const QString m_rollbackDir;
    PatchErrorRecord& m_errors;
    const PatchProgressCallback& m_progress;
};

} // namespace patching
