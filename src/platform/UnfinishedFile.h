#pragma once

#include "platform/Export.h"
#include "platform/FileDescriptor.h"

#include <QByteArray>
#include <QString>

namespace platform {

// A new version of a file that replaces the old one when it is complete. If a process is killed while it
// writes, the next writer uses the unfinished file that may be left.
class CORVANE_PART_EXPORT UnfinishedFile
{
public:
    enum class Others {
        Wait,   // waits for other writers of the same file
        PassBy, // writes at the same time as others; the last one to finish replaces the file
    };

    enum class Readers {
        AsBefore, // those of the old file, or the user's default for a new one
        UserOnly,
    };

    // Creates the file and missing folders. If root creates them, they belong to the owner of the folder
    // around them.
    UnfinishedFile(const QString& path, Others others, Readers readers = Readers::AsBefore);
    // Deletes the unfinished file, unless finish() has succeeded.
    ~UnfinishedFile();
    UnfinishedFile(const UnfinishedFile&) = delete;
    UnfinishedFile& operator=(const UnfinishedFile&) = delete;

    // Returns whether the file was created. If not, errno contains the reason.
    bool isOpen() const { return m_file >= 0; }
    int descriptor() const { return m_file; }
    // Replaces the old file. Writes the data to the disk first, because otherwise a power failure could leave
    // an empty file. If it fails, returns false and sets errno.
    bool finish();

private:
    // Gives the file a name beside the old file, if it has none.
    bool ensureName();

    QByteArray m_target;
    QByteArray m_name; // empty while the file has none
    FileDescriptor m_file;
    bool m_isFinished = false;
};

// Lets the disk begin to write an open file's data. For many files, call this for each one before you call
// bringToDisk() for the first one, which would otherwise wait for each file alone.
CORVANE_PART_EXPORT void beginToDisk(int file);
// Writes an open file's data to the disk. Succeeds if the file system doesn't support this.
CORVANE_PART_EXPORT bool bringToDisk(int file);

} // namespace platform
