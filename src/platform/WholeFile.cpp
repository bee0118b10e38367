#include "platform/WholeFile.h"

#include "platform/FileDescriptor.h"
#include "platform/RuntimeFolder.h"
#include "platform/krt/KProcessLock.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <cerrno>
#include <cstdio>
#include <cstring>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>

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

// The new file grows under this name. It is the same for every writer, so that one which was killed leaves
// nothing that the next doesn't clear away.
QByteArray unfinishedName(const QFileInfo& file)
{
    return QFile::encodeName(file.path() + "/." + fileNameFor(file.fileName()) + ".new");
}

// Waits until no other writer is at it.
FileDescriptor openUnfinished(const QByteArray& name)
{
    for (;;) {
        FileDescriptor file(::open(name.constData(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0666));
        if (file < 0)
            return file;
        while (::flock(file, LOCK_EX) != 0) {
            if (errno != EINTR)
                return FileDescriptor();
        }
        // The writer that we waited for has given the file its real name: it isn't ours to change.
        struct stat ours;
        struct stat named;
        if (::fstat(file, &ours) == 0 && ::stat(name.constData(), &named) == 0 &&
            ours.st_ino == named.st_ino && ours.st_dev == named.st_dev)
            return file;
    }
}

bool prepare(int file, const QByteArray& target)
{
    struct stat replaced;
    if (::stat(target.constData(), &replaced) == 0) {
        // What its owner protects from changes isn't replaced either.
        if (::access(target.constData(), W_OK) != 0 || ::fchmod(file, replaced.st_mode & 0777) != 0)
            return false;
    }
    return ::ftruncate(file, 0) == 0;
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

// Not every file system can do it; one that can and fails has lost the content.
bool bringToDisk(int file)
{
    return ::fdatasync(file) == 0 || errno == EINVAL || errno == ENOSYS;
}

bool replaceFile(const QString& path, const FileContent& write, QString& error)
{
    const QString linked = QFileInfo(path).canonicalFilePath();
    const QFileInfo target(linked.isEmpty() ? QFileInfo(path).absoluteFilePath() : linked);
    QDir().mkpath(target.path());
    const QByteArray name = QFile::encodeName(target.filePath());
    const QByteArray unfinished = unfinishedName(target);
    const FileDescriptor file = openUnfinished(unfinished);
    if (file < 0) {
        error = systemError();
        return false;
    }
    if (!prepare(file, name))
        error = systemError();
    else if (fill(file, write, error)) {
        if (bringToDisk(file) && ::rename(unfinished.constData(), name.constData()) == 0)
            return true;
        error = systemError();
    }
    const int reason = errno;
    ::unlink(unfinished.constData());
    errno = reason;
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
