#include "platform/SharedMemory.h"

#include "platform/PathInside.h"
#include "platform/RuntimeFolder.h"

#include <QDir>
#include <QFile>
#include <QStandardPaths>

#include <cerrno>
#include <cstdio>
#include <cstring>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>

namespace platform {

namespace {

// Each piece of memory is a file that all processes using it lock together. If nobody has locked a file, its
// processes were killed.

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

// Locks the folder while a process opens or leaves memory. Otherwise, a file could be treated as abandoned
// just before it is locked.
FileDescriptor enter(const QString& folder)
{
    FileDescriptor door = openFile(folder + "/.door", O_CREAT);
    while (door >= 0 && ::flock(door, LOCK_EX) != 0 && errno == EINTR) {
    }
    return door;
}

// Returns the path at which an unfinished write is stored: its offset and data. The name is hidden, so that
// the file isn't mistaken for memory.
QString unfinishedWrite(const QString& path)
{
    const int nameStart = path.lastIndexOf('/') + 1;
    return path.left(nameStart) + '.' + path.mid(nameStart) + ".write";
}

// The suffix of an unfinished write while its data is being stored.
constexpr char BeingKept[] = ".new";

void removeMemory(const QString& path)
{
    const QString unfinished = unfinishedWrite(path);
    for (const QString& file : {unfinished + BeingKept, unfinished, path})
        QFile::remove(file);
}

// Reserves space for the file. Returns 0 or the system's error number.
int reserve(int file, qint64 size)
{
    int error;
    do {
        error = ::posix_fallocate(file, 0, size);
    } while (error == EINTR);
    return error;
}

void removeAbandoned(const QString& folder)
{
    for (const QString& name : QDir(folder).entryList(QDir::Files)) {
        const FileDescriptor file = openFile(folder + '/' + name, 0);
        if (file >= 0 && tryLock(file, LOCK_EX))
            removeMemory(folder + '/' + name);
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
    return make(name, storage, size, true);
}

std::unique_ptr<SharedMemory> SharedMemory::createNew(const QString& name, Storage storage, qint64 size)
{
    return make(name, storage, size, false);
}

std::unique_ptr<SharedMemory> SharedMemory::make(const QString& name, Storage storage, qint64 size,
                                                 bool isOpenedToo)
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
    // Reserves the space now, so that full memory is an error here instead of a crash at the first write.
    const bool isNew = tryLock(file, LOCK_EX);
    if (!isNew && !isOpenedToo) {
        errno = EEXIST;
        return nullptr;
    }
    if (const int error = isNew ? reserve(file, size) : 0) {
        removeMemory(path);
        errno = error;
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
    if (m_view)
        ::munmap(m_view, m_viewSize);
    const FileDescriptor door = enter(m_path.left(m_path.lastIndexOf('/')));
    if (tryLock(m_file, LOCK_EX))
        removeMemory(m_path);
}

qint64 SharedMemory::size() const
{
    struct stat state;
    return ::fstat(m_file, &state) == 0 ? state.st_size : 0;
}

char* SharedMemory::view()
{
    const auto length = std::size_t(size());
    if (!m_view && length > 0) {
        void* view = ::mmap(nullptr, length, PROT_READ | PROT_WRITE, MAP_SHARED, m_file, 0);
        if (view != MAP_FAILED) {
            m_view = static_cast<char*>(view);
            m_viewSize = length;
        }
    }
    return m_view;
}

qint64 SharedMemory::writeWhole(const void* data, qint64 length, qint64 offset)
{
    // The system completes a write inside one page before it ends a process.
    const qint64 page = ::sysconf(_SC_PAGESIZE);
    if (offset / page == (offset + length - 1) / page)
        return ::pwrite(m_file, data, size_t(length), offset);

    const QByteArray kept = QFile::encodeName(unfinishedWrite(m_path));
    const QByteArray beingKept = kept + BeingKept;
    {
        const FileDescriptor file = openFile(QFile::decodeName(beingKept), O_CREAT | O_TRUNC);
        if (file < 0 || ::write(file, &offset, sizeof offset) != sizeof offset ||
            ::write(file, data, size_t(length)) != length || ::rename(beingKept, kept) != 0) {
            const int error = errno;
            ::unlink(beingKept);
            errno = error;
            return -1;
        }
    }
    const qint64 written = ::pwrite(m_file, data, size_t(length), offset);
    ::unlink(kept);
    return written;
}

bool SharedMemory::hasUnfinishedWrite() const
{
    return ::access(QFile::encodeName(unfinishedWrite(m_path)), F_OK) == 0;
}

void SharedMemory::completeWrite()
{
    QFile kept(unfinishedWrite(m_path));
    if (!kept.open(QFile::ReadOnly))
        return;
    const QByteArray bytes = kept.readAll();
    qint64 offset;
    const int start = sizeof offset;
    if (bytes.size() > start) {
        std::memcpy(&offset, bytes.constData(), sizeof offset);
        const qint64 length = qMin<qint64>(bytes.size() - start, size() - offset);
        if (offset >= 0 && length > 0 &&
            ::pwrite(m_file, bytes.constData() + start, size_t(length), offset) != length)
            return;
    }
    kept.remove();
}

} // namespace platform
