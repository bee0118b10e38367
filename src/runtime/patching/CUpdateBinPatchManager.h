#pragma once

#include "runtime/patching/CUpdateBinDiffPatchManager.h"
#include "runtime/patching/PatchErrorRecord.h"

#include <QStringList>

// Updates a folder from a patch folder, which holds the description "Update.cfg", new files and patches. In
// place, the target folder becomes the new version and the source folder stays as it is. Otherwise the target
// folder only receives the new files, which are then installed over the source folder, whole or not at all.
// Made for one update; several may run at the same time.
class CORVANE_EXPORT CUpdateBinPatchManager : public CUpdateBinDiffPatchManager
{
public:
    // Both have to exist.
    patching::PatchResult setTargetDir(const QString& path);
    patching::PatchResult setSourceDir(const QString& path);
    // Is created when it is missing.
    patching::PatchResult setPatchDir(const QString& path);
    void setInPlace(bool on) { m_inPlace = on; }
    // Patches are made for the copies that the last update saved, where there are some.
    void setUseDiffBase(bool on) { m_useDiffBase = on; }
    // Whether the updates of this process keep the file "PatchError.cfg".
    void setWriteErrorRecord(bool on) { patching::PatchErrorRecord::setEnabled(on); }

    // Runs the update on this thread. Diff mode 1 stands for packages that may hold several patch formats.
    patching::PatchResult apply(const patching::PatchProgressCallback& progress, int diffMode) override;

    // The files that the description adds, changes or copies, with "/" between the names, also after a
    // failure.
    QStringList getUpdatedFiles() const;
    // Why the update failed. Both places may be null.
    void getLastError(int* id, QString* description) const;

private:
    patching::PatchResult build(int diffMode);
    patching::PatchResult installStaged(int diffMode);
    bool prepareFolders();
    bool runEntry(const patching::UpdateEntry& entry, int diffMode);
    bool add(const patching::UpdateEntry& entry, const QString& newPath);
    bool change(const patching::UpdateEntry& entry, const QString& newPath, int diffMode);
    bool copy(const patching::UpdateEntry& entry, const QString& newPath);
    bool hasNewContent(const patching::UpdateEntry& entry, const QString& newPath, int errorId);
    QString oldFile(const patching::UpdateEntry& entry) const;
    bool fail(int errorId, const QString& description);

    patching::PatchProgressCallback m_progress;
    QString m_targetDir;
    QString m_sourceDir;
    QString m_patchDir;
    bool m_useDiffBase = false;
    bool m_inPlace = false;
    QVector<patching::UpdateEntry> m_entries;
    patching::PatchErrorRecord m_errors;
};
