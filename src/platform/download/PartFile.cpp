#include "platform/download/PartFile.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <cerrno>
#include <cstring>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>

namespace {

constexpr int LongestName = 255;
constexpr int MostDownloadsOfAFile = 100;

// Long names lose their end: the system takes no longer ones.
QByteArray partName(const QString& name, int number)
{
    const QByteArray ending = (number ? QString(".part%1").arg(number) : QString(".part")).toUtf8();
    QString start = name;
    while (QFile::encodeName(start).size() + ending.size() > LongestName)
        start.chop(1);
    return QFile::encodeName(start) + ending;
}

// Whoever downloads the file already may have given it its name, or thrown it away, before the lock was ours.
bool isStillThere(int file, const QByteArray& path)
{
    struct stat opened = {};
    struct stat found = {};
    return ::fstat(file, &opened) == 0 && ::stat(path.constData(), &found) == 0 &&
           opened.st_ino == found.st_ino && opened.st_dev == found.st_dev;
}

} // namespace

std::unique_ptr<PartFile> PartFile::create(const QString& path)
{
    const QFileInfo file(path);
    errno = EISDIR;
    if (file.fileName().isEmpty() || file.isDir())
        return nullptr;
    errno = ENOTDIR;
    if (!QDir().mkpath(file.absolutePath()))
        return nullptr;
    for (int number = 0; number < MostDownloadsOfAFile;) {
        const QByteArray partPath =
            QFile::encodeName(file.absolutePath() + '/') + partName(file.fileName(), number);
        platform::FileDescriptor part(
            ::open(partPath.constData(), O_WRONLY | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0666));
        if (part < 0)
            return nullptr;
        if (::flock(part, LOCK_EX | LOCK_NB) != 0)
            ++number;
        else if (isStillThere(part, partPath) && ::ftruncate(part, 0) == 0)
            return std::unique_ptr<PartFile>(
                new PartFile(file.absoluteFilePath(), partPath, std::move(part)));
    }
    errno = EBUSY;
    return nullptr;
}

QString PartFile::error()
{
    return QString::fromLocal8Bit(std::strerror(errno));
}

PartFile::PartFile(const QString& path, const QByteArray& partPath, platform::FileDescriptor file)
    : m_path(QFile::encodeName(path))
    , m_partPath(partPath)
    , m_file(std::move(file))
{}

PartFile::~PartFile()
{
    if (!m_isFinished)
        ::unlink(m_partPath.constData());
}

bool PartFile::write(const char* data, qint64 size)
{
    while (size > 0) {
        const ssize_t count = ::write(m_file, data, size_t(size));
        if (count < 0 && errno == EINTR)
            continue;
        if (count <= 0)
            return false;
        data += count;
        size -= count;
        m_size += count;
    }
    // The disk works while the rest arrives, so that there is little to wait for at the end.
    constexpr qint64 step = 16 * 1024 * 1024;
    if (m_size - m_handedOver >= step) {
        ::sync_file_range(m_file, m_handedOver, m_size - m_handedOver, SYNC_FILE_RANGE_WRITE);
        m_handedOver = m_size;
    }
    return true;
}

bool PartFile::startAgain()
{
    m_size = 0;
    m_handedOver = 0;
    return ::ftruncate(m_file, 0) == 0 && ::lseek(m_file, 0, SEEK_SET) == 0;
}

bool PartFile::finish(const QDateTime& modified)
{
    if (modified.isValid()) {
        const timespec times[2] = {{0, UTIME_NOW}, {modified.toSecsSinceEpoch(), 0}};
        ::futimens(m_file, times);
    }
    // On the disk before it has its name, else a power cut leaves an empty file there.
    m_isFinished = ::fsync(m_file) == 0 && ::rename(m_partPath.constData(), m_path.constData()) == 0;
    return m_isFinished;
}
