#pragma once

#include "platform/FileDescriptor.h"

#include <QDateTime>
#include <QString>

#include <memory>

// A file that arrives in parts. It gets its name when it is whole; until then it lies beside it as
// "name.part", which a process that was killed leaves behind and the next download of that file takes over.
class PartFile
{
public:
    // Nothing when the file can't be written; error() of the last call says why.
    static std::unique_ptr<PartFile> create(const QString& path);
    static QString error();

    ~PartFile();
    PartFile(const PartFile&) = delete;
    PartFile& operator=(const PartFile&) = delete;

    bool write(const char* data, qint64 size);
    bool startAgain();
    // The file under its name, with the time of its content when there is one.
    bool finish(const QDateTime& modified);

private:
    PartFile(const QString& path, const QByteArray& partPath, platform::FileDescriptor file);

    const QByteArray m_path;
    const QByteArray m_partPath;
    const platform::FileDescriptor m_file;
    qint64 m_size = 0;
    qint64 m_handedOver = 0;
    bool m_isFinished = false;
};
