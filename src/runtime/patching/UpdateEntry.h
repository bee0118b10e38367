#pragma once

#include "runtime/patching/PatchFiles.h"

#include <QString>
#include <QVector>

namespace patching {

class PatchErrorRecord;

enum PatchResult : qint32 {
    PatchDone = 0,
    // The installation has failed, and the folder was restored.
    PatchRolledBack = 1,
    PatchFailed = qint32(0x80004005),
    PatchInvalidLine = qint32(0x80070057),
};

enum UpdateEntryType { FolderEntry = 0, FileEntry = 1 };

enum UpdateOpType {
    otInvalid = -1,
    otAdd = 0,
    otDelete = 1,
    otChange = 2,
    otForceAdd = 3,
    otCopy = 4,
    otChangeForBackup = 5,
    otCopyForBackup = 6,
};

// A line of an update description: a change to a folder or file. Paths have backslashes and can't leave the
// updated folder.
struct UpdateEntry
{
    qint32 type = FolderEntry;
    qint32 op = otInvalid;
    // All bytes are zero if the line doesn't contain the digest.
    Md5Digest oldMd5{};
    Md5Digest newMd5{};
    QString filename;
    // If the file is changed, the name of the patch and of the installed file.
    QString fakename;
};

CORVANE_EXPORT UpdateOpType opTypeFromName(const QString& name);
CORVANE_EXPORT PatchResult parseUpdateLine(const QString& line, UpdateEntry& entry);
// Reads an update description. If a line is invalid, stops, leaves the entries before it in the list, and
// stores the reason in `errors`.
CORVANE_EXPORT PatchResult readUpdateCfg(QVector<UpdateEntry>& entries, const QString& path,
                                         PatchErrorRecord& errors);

// Returns a description of the entry for reports.
CORVANE_EXPORT QString describeEntry(const UpdateEntry& entry);
CORVANE_EXPORT QString md5ToHex(const Md5Digest& digest);
CORVANE_EXPORT void hexToMd5(const QString& text, Md5Digest& digest);
CORVANE_EXPORT QString md5MismatchText(const QString& filename, const Md5Digest& expected,
                                       const Md5Digest& actual);

} // namespace patching
