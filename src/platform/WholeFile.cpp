#include "platform/WholeFile.h"

#include "platform/UnfinishedFile.h"
#include "platform/krt/KProcessLock.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <cerrno>
#include <cstring>

namespace platform {

namespace {

// Remembers a write that the disk took only a part of: a QFile counts that as a success.
class CountingFile : public QFile
{
public:
    bool isWhole() { return flush() && error() == NoError && !m_isShort; }

protected:
    qint64 writeData(const char* data, qint64 length) override
    {
        const qint64 written = QFile::writeData(data, length);
        m_isShort |= written != length;
        return written;
    }

private:
    bool m_isShort = false;
};

QString systemError()
{
    return QString::fromLocal8Bit(std::strerror(errno));
}

bool fill(int descriptor, const FileContent& write, QString& error)
{
    CountingFile file;
    if (!file.open(descriptor, QIODevice::WriteOnly)) {
        error = file.errorString();
        return false;
    }
    const bool isComplete = write(file);
    if (!file.isWhole()) {
        error = file.error() == QFile::NoError ? QString::fromLocal8Bit(std::strerror(ENOSPC))
                                               : file.errorString();
        return false;
    }
    if (!isComplete)
        error = "the content isn't complete";
    return isComplete;
}

bool replaceFile(const QString& path, const FileContent& write, QString& error)
{
    UnfinishedFile file(path, UnfinishedFile::Others::Wait);
    if (file.isOpen() && !fill(file.descriptor(), write, error))
        return false;
    if (file.isOpen() && file.finish())
        return true;
    error = systemError();
    return false;
}

} // namespace

bool writeWholeFile(const QString& path, const QByteArray& bytes, QString* error)
{
    return writeWholeFile(
        path, [&bytes](QIODevice& file) { return file.write(bytes) == bytes.size(); }, error);
}

bool writeWholeFile(const QString& path, const FileContent& write, QString* error)
{
    QString reason;
    const bool isWritten = replaceFile(path, write, reason);
    if (error)
        *error = reason;
    return isWritten;
}

WholeFileLock::WholeFileLock(const QString& path, int milliseconds)
    : m_lock(_XCreateKProcessLockInstance(
          ("file " + QDir::cleanPath(QFileInfo(path).absoluteFilePath())).toUtf8().constData()))
    , m_isHeld(m_lock->lock(milliseconds))
{}

// The lock ends with its object.
WholeFileLock::~WholeFileLock() = default;

} // namespace platform
