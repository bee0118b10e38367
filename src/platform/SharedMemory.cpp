#include "platform/SharedMemory.h"

#include "platform/RuntimeFolder.h"

#include <QDir>
#include <QFile>
#include <QStandardPaths>

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>

namespace platform {

namespace {

// Each piece of memory is a file that its holders lock together. One that nobody locks was left by processes
// that were killed.

QString folderOf(SharedMemory::Storage storage)
{
    const QString above =
        storage == SharedMemory::Storage::Memory
            ? runtimeFolder()
            : QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation) + "/corvane";
    if (above.isEmpty())
        return {};
    const QString folder = above + "/shared";
    if (!QFile::exists(folder)) {
        QDir().mkpath(folder);
        QFile::setPermissions(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    }
    return folder;
}

FileDescriptor openFile(const QString& path, int flags)
{
    return FileDescriptor(
        ::open(QFile::encodeName(path).constData(), O_RDWR | O_CLOEXEC | O_NOFOLLOW | flags, 0600));
}

bool tryLock(int file, int mode)
{
    return ::flock(file, mode | LOCK_NB) == 0;
}

// Held while holders come and go, so that none of them takes a file for abandoned that another is about to
// hold.
FileDescriptor enter(const QString& folder)
{
    FileDescriptor door = openFile(folder + "/.door", O_CREAT);
    while (door >= 0 && ::flock(door, LOCK_EX) != 0 && errno == EINTR) {
    }
    return door;
}

void removeAbandoned(const QString& folder)
{
    for (const QString& name : QDir(folder).entryList(QDir::Files)) {
        const FileDescriptor file = openFile(folder + '/' + name, 0);
        if (file >= 0 && tryLock(file, LOCK_EX))
            QFile::remove(folder + '/' + name);
    }
}

QString pathOf(const QString& folder, const QString& name)
{
    return folder.isEmpty() || !isPlainName(name) ? QString() : folder + '/' + fileNameFor(name);
}

} // namespace

SharedMemory::SharedMemory(const QString& path, FileDescriptor file)
    : m_path(path)
    , m_file(std::move(file))
{}

std::unique_ptr<SharedMemory> SharedMemory::create(const QString& name, Storage storage, qint64 size)
{
    const QString folder = folderOf(storage);
    const QString path = pathOf(folder, name);
    if (path.isEmpty() || size <= 0) {
        errno = EINVAL;
        return nullptr;
    }
    const FileDescriptor door = enter(folder);
    removeAbandoned(folder);
    FileDescriptor file = openFile(path, O_CREAT);
    if (file < 0)
        return nullptr;
    // Room is reserved now: a full memory is an error here and not a crash at the first write.
    const bool isNew = tryLock(file, LOCK_EX);
    if (isNew && (errno = ::posix_fallocate(file, 0, size)) != 0) {
        QFile::remove(path);
        return nullptr;
    }
    tryLock(file, LOCK_SH);
    return std::unique_ptr<SharedMemory>(new SharedMemory(path, std::move(file)));
}

std::unique_ptr<SharedMemory> SharedMemory::open(const QString& name, Storage storage)
{
    const QString folder = folderOf(storage);
    const QString path = pathOf(folder, name);
    if (path.isEmpty()) {
        errno = EINVAL;
        return nullptr;
    }
    const FileDescriptor door = enter(folder);
    removeAbandoned(folder);
    FileDescriptor file = openFile(path, 0);
    if (file < 0)
        return nullptr;
    tryLock(file, LOCK_SH);
    return std::unique_ptr<SharedMemory>(new SharedMemory(path, std::move(file)));
}

SharedMemory::~SharedMemory()
{
    const FileDescriptor door = enter(m_path.left(m_path.lastIndexOf('/')));
    if (tryLock(m_file, LOCK_EX))
        QFile::remove(m_path);
}

qint64 SharedMemory::size() const
{
    struct stat state;
    return ::fstat(m_file, &state) == 0 ? state.st_size : 0;
}

} // namespace platform
