#pragma once

#include <QString>

#include <vector>

// What the suite knows about files by the suffix of their names. Whoever asks about suffixes asks this table.
namespace corvane {

// The programs of the suite, as bits. Suite is for files that belong to none of the others.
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
    // Separated by ";".
    const char* suffixes;
    // What the files are; it decides their icon. Empty for files that have none.
    const char* kind;
    // The kind of icon under which the suffixes are listed.
    const char* listedKind;
    // Whose dialogs offer the files, and who opens them.
    unsigned offeredBy;
    unsigned openedBy;
};

const std::vector<FileType>& fileTypes();
// Null for a suffix that the suite doesn't know. Letter case doesn't matter.
const FileType* findFileType(const QString& suffix);

} // namespace corvane
