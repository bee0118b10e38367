#pragma once

#include "platform/Export.h"

#include <QString>

#include <vector>

// The suite's file types by suffix. Use this table for all questions about suffixes.
namespace corvane {

// The programs of the suite, as bits. Suite stands for files that belong to none of the others.
namespace FilePrograms {
enum : unsigned {
    None = 0,
    Suite = 1 << 0,
    Writer = 1 << 1,
    Presentation = 1 << 2,
    Spreadsheet = 1 << 3,
    Pdf = 1 << 4,
    Ofd = 1 << 5,
    FlowChart = 1 << 6,
    MindMap = 1 << 7,
};
}

struct FileType
{
    const char* suffixes; // separated by ";"
    // The type of the files, which determines their icon. Empty if they have none.
    const char* kind;
    // The type of the icon whose list contains the suffixes.
    const char* listedKind;
    unsigned offeredBy; // programs whose dialogs show the files
    unsigned openedBy;  // programs that open the files
};

const std::vector<FileType>& fileTypes();
// Returns the file type of a suffix, or null if it is unknown. Ignores case.
CORVANE_PART_EXPORT const FileType* findFileType(const QString& suffix);

} // namespace corvane
