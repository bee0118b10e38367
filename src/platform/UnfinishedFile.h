#pragma once

#include "platform/FileDescriptor.h"

#include <QByteArray>
#include <QString>

namespace platform {

// The new version of a file. It grows beside the old one and takes its place when it is whole. What a writer
// that was killed leaves behind, the next one takes over.
class UnfinishedFile
{
public:
    enum class Others {
        Wait,   // for who writes the same file
        PassBy, // and write at the same time; the last to finish has the last word
    };

    enum class Readers {
        AsBefore, // those of the file that is replaced; for a new one, what this user's files usually allow
        UserOnly,
    };

    // Makes folders that are missing.
    UnfinishedFile(const QString& path, Others others, Readers readers = Readers::AsBefore);
    // Thrown away, unless it has taken its place.
    ~UnfinishedFile();
    UnfinishedFile(const UnfinishedFile&) = delete;
    UnfinishedFile& operator=(const UnfinishedFile&) = delete;

    // When it or finish() fails, errno says why.
    bool isOpen() const { return m_file >= 0; }
    int descriptor() const { return m_file; }
    // Brings it to the disk first, else a power cut leaves an empty file under the name.
    bool finish();

private:
    QByteArray m_target;
    QByteArray m_name;
    FileDescriptor m_file;
    bool m_isFinished = false;
};

} // namespace platform
