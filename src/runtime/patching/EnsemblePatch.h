#pragma once

#include "runtime/patching/BsPatch.h"

// Makes new data from old data and an ensemble patch, the format that updates of plug-ins use. Patches that
// take programs apart are refused: nobody makes them for the libraries of this system.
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

// Neither file is ever in memory as a whole. The new file appears complete or not at all. If a file can't be
// opened, read or written, errno is the reason.
int ensemblePatchFile(const QString& patchPath, const QString& oldPath, const QString& newPath,
                      const FileProgress& progress = {});

// Leaves newData unchanged unless the patch applies.
CORVANE_EXPORT int ensemblePatchBytes(const QByteArray& patch, const QByteArray& old, QByteArray& newData);

} // namespace patching
