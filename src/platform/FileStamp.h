#pragma once

#include <QString>

namespace platform {

// The size and modification time of a file. They show whether a copy of the file's content is current.
struct FileStamp
{
    qint64 size = 0;
    // The modification time in steps of 100 ns since 1601-01-01 UTC. 0 if the file doesn't exist, or if it
    // was written just now and the next write could get the same time.
    quint64 modified = 0;

    // Returns whether a file with this stamp still has the content that it had with the earlier stamp.
    bool provesSameAs(const FileStamp& earlier) const
    {
        return modified && modified == earlier.modified && size == earlier.size;
    }
};

// Returns the stamp of a regular file. For anything else, size and time are 0.
FileStamp fileStamp(const QString& path);

} // namespace platform
