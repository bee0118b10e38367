#pragma once

#include <QString>

namespace platform {

// A file's size and last change, by which a copy of its content is known to be current.
struct FileStamp
{
    qint64 size = 0;
    // In steps of 100 ns since 1601-01-01 UTC. 0 when nothing can be told from the time: the file isn't
    // there, or it was written this very moment and the next write could carry the same time.
    quint64 modified = 0;

    // Whether a file with this stamp now still has the content that it had with the earlier one.
    bool provesSameAs(const FileStamp& earlier) const
    {
        return modified && modified == earlier.modified && size == earlier.size;
    }
};

// Of a regular file; size and time are 0 for everything else.
FileStamp fileStamp(const QString& path);

} // namespace platform
