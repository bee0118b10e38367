#pragma once

#include "runtime/patching/PatchFiles.h"

#include <QString>
#include <QVector>

namespace patching {

class PatchErrorRecord;

enum PatchResult : qint32 {
    PatchDone = 0,
    // The installation failed, and the folder is as it was before.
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

// One line of an update description: what happens to a folder or file. The names have backslashes and stay
// below the folder that is updated.
struct UpdateEntry
{
    qint32 type = FolderEntry;
    qint32 op = otInvalid;
    // All zero when the line doesn't give them.
    Md5Digest oldMd5{};
    Md5Digest newMd5{};
    QString filename;
    // Of a change, the name of its patch and of the file as installed.
    QString fakename;
};

CORVANE_EXPORT UpdateOpType opTypeFromName(const QString& name);
CORVANE_EXPORT PatchResult parseUpdateLine(const QString& line, UpdateEntry& entry);
// Reads a description. A line that fails ends the reading, with the entries before it in the list; the record
// says why.
CORVANE_EXPORT PatchResult readUpdateCfg(QVector<UpdateEntry>& entries, const QString& path,
                                         PatchErrorRecord& errors);

// Texts for reports.
CORVANE_EXPORT QString describeEntry(const UpdateEntry& entry);
CORVANE_EXPORT QString md5ToHex(const Md5Digest& digest);
CORVANE_EXPORT void hexToMd5(const QString& text, Md5Digest& digest);
CORVANE_EXPORT QString md5MismatchText(const QString& filename, const Md5Digest& expected,
                                       const Md5Digest& actual);

} // namespace patching
