#pragma once

#include "runtime/patching/CUpdateBinDiffPatchManager.h"
#include "runtime/patching/PatchErrorRecord.h"

#include <QStringList>

// Updates a folder from a patch folder, which contains the description "Update.cfg", new files and patches.
// In place, the target folder becomes the new version and the source folder is left unchanged. Otherwise, the
// new files are created in the target folder and then installed in the source folder, completely or not at
// all. Create an object for each update. Several can run at the same time.
class CORVANE_EXPORT CUpdateBinPatchManager : public CUpdateBinDiffPatchManager
{
public:
    // Sets the target folder, which must exist.
    patching::PatchResult setTargetDir(const QString& path);
    // Sets the folder with the old version, which must exist.
    patching::PatchResult setSourceDir(const QString& path);
    // Sets the patch folder. Creates it if it doesn't exist.
    patching::PatchResult setPatchDir(const QString& path);
    void setInPlace(bool on) { m_inPlace = on; }
    // Sets whether patches are applied to the copies that the last update has saved, if there are any.
    void setUseDiffBase(bool on) { m_useDiffBase = on; }
    // Sets whether all updates of this process write errors to the file "PatchError.cfg".
    void setWriteErrorRecord(bool on) { patching::PatchErrorRecord::setEnabled(on); }

    // Runs the update on the calling thread. diffMode is 1 if the package can contain several patch formats.
    patching::PatchResult apply(const patching::PatchProgressCallback& progress, int diffMode) override;

    // Returns the files that the description adds, changes or copies, even if the update has failed. Paths
    // contain "/".
    QStringList getUpdatedFiles() const;
    // Returns why the update has failed. Both pointers can be null.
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
