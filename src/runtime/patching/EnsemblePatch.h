#pragma once

#include "runtime/patching/BsPatch.h"

// Creates new data from old data and an ensemble patch, the format of plug-in updates. Patches that
// disassemble programs aren't supported, because there are none for this system's libraries.
namespace patching {

enum EnsembleCode {
    EnsembleDone = 1,
    EnsembleDamaged = 2,
    EnsembleNotOpened = 3,
    EnsembleNotRead = 4,
    EnsembleWrongMagic = 5,
    EnsembleWrongVersion = 6,
    EnsembleWrongHeader = 7,
    EnsembleWrongChecksum = 8,
    EnsembleOfOtherFile = 14,
    EnsembleNotWritten = 15,
};

// Creates the new version of a file from the old one and a patch, without reading whole files into memory.
// Returns an EnsembleCode. If that isn't EnsembleDone, there is no new file, and if a file couldn't be
// opened, read or written, errno contains the reason.
int ensemblePatchFile(const QString& patchPath, const QString& oldPath, const QString& newPath,
                      const FileProgress& progress = {});

// Creates new data from old data and a patch, and returns an EnsembleCode. If that isn't EnsembleDone,
// newData is left unchanged.
CORVANE_EXPORT int ensemblePatchBytes(const QByteArray& patch, const QByteArray& old, QByteArray& newData);

} // namespace patching
