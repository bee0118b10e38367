#pragma once

#include "runtime/patching/PatchProgress.h"
#include "runtime/patching/UpdateEntry.h"

namespace patching {

class PatchErrorRecord;

// Installs the files of an update in a folder. If that fails, the folder is restored. Even if the process is
// killed, a complete backup is left, from which the next run restores the folder first.
class PatchInstaller
{
public:
    PatchInstaller(const QString& installDir, const QString& stagingDir, const QString& patchDir,
                   PatchErrorRecord& errors, const PatchProgressCallback& progress);

    // Restores the folder after an interrupted installation. Returns true if that has succeeded or wasn't
    // necessary.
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
