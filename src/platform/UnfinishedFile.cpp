#include "platform/UnfinishedFile.h"

#include "platform/RuntimeFolder.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <cerrno>
#include <cstdio>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>

namespace platform {

namespace {

constexpr int MostWriters = 100;

// Returns the name of the unfinished file. It is the same for every writer, so that the next one removes what
// was left.
QByteArray nameBeside(const QFileInfo& target, int number)
{
    const QString ending = number ? QString(".new%1").arg(number) : QString(".new");
    return QFile::encodeName(target.path() + "/." + fileNameFor(target.fileName()) + ending);
}

// Returns whether the file still has this name. Its previous owner may have renamed it to the final name, and
// then it must not be changed.
bool isNamed(int file, const QByteArray& name)
{
    struct stat ours;
    struct stat named;
    return ::fstat(file, &ours) == 0 && ::stat(name.constData(), &named) == 0 &&
           ours.st_ino == named.st_ino && ours.st_dev == named.st_dev;
}

bool lock(int file, bool isWaiting)
{
    while (::flock(file, isWaiting ? LOCK_EX : LOCK_EX | LOCK_NB) != 0) {
        if (errno != EINTR)
            return false;
    }
    return true;
}

bool prepare(int file, const QByteArray& target, mode_t permissions)
{
    struct stat replaced;
    if (::stat(target.constData(), &replaced) == 0) {
        errno = EISDIR;
        if (S_ISDIR(replaced.st_mode))
            return false;
        // If the old file is write-protected, it isn't replaced either.
        if (::access(target.constData(), W_OK) != 0 || ::fchmod(file, replaced.st_mode & permissions) != 0)
            return false;
    }
    return ::ftruncate(file, 0) == 0;
}

// Writes the file's data to the disk. Succeeds if the file system doesn't support this.
bool bringToDisk(int file)
{
    return ::fdatasync(file) == 0 || errno == EINVAL || errno == ENOSYS;
}

} // namespace

UnfinishedFile::UnfinishedFile(const QString& path, Others others, Readers readers)
{
    // Set when the file is created: whoever could open the empty file could read what is written later.
    const mode_t permissions = readers == Readers::UserOnly ? 0600 : 0777;
    const QString linked = QFileInfo(path).canonicalFilePath();
    const QFileInfo target(linked.isEmpty() ? QFileInfo(path).absoluteFilePath() : linked);
    QDir().mkpath(target.path());
    m_target = QFile::encodeName(target.filePath());
    for (int number = 0; number < MostWriters;) {
        m_name = nameBeside(target, number);
        FileDescriptor file(
            ::open(m_name.constData(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, permissions & 0666));
        if (file < 0)
            return;
        if (!lock(file, others == Others::Wait)) {
            if (errno != EWOULDBLOCK)
                return;
            ++number;
        } else if (isNamed(file, m_name)) {
            if (prepare(file, m_target, permissions))
                m_file = std::move(file);
            else {
                const int reason = errno;
                ::unlink(m_name.constData());
                errno = reason;
            }
            return;
        }
    }
}

UnfinishedFile::~UnfinishedFile()
{
    const int reason = errno;
    if (isOpen() && !m_isFinished)
        ::unlink(m_name.constData());
    errno = reason;
}

bool UnfinishedFile::finish()
{
    m_isFinished = bringToDisk(m_file) && ::rename(m_name.constData(), m_target.constData()) == 0;
    return m_isFinished;
}

} // namespace platform
