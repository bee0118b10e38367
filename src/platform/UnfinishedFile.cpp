#include "platform/UnfinishedFile.h"

#include "platform/RuntimeFolder.h"
#include "platform/UserFolder.h"

#include <QFile>
#include <QFileInfo>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdio>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/xattr.h>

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

// Gives the file the old one's owner and group. Only root can change the owner. Returns false if the user
// isn't in the group.
bool takeOwner(int file, const struct stat& own, const struct stat& old)
{
    const bool isOtherOwner = ::geteuid() == 0 && own.st_uid != old.st_uid;
    return (!isOtherOwner && own.st_gid == old.st_gid) ||
           ::fchown(file, isOtherOwner ? old.st_uid : uid_t(-1), old.st_gid) == 0;
}

// A list of users and groups that can access a file, as the system stores it.
struct AccessList
{
    enum Kind : quint16 { Owner = 1, User = 2, OwnGroup = 4, Group = 8, Others = 32 };
    struct Entry
    {
        quint16 kind;
        quint16 permissions;
        quint32 id;
    };

    quint32 version;
    std::array<Entry, 1000> entries; // sorted by kind
};

// Copies the old file's access list. If the file has another owner or group than the old one, these become
// further entries. If the old file has no list, or if it can't be copied, removes the one that the folder may
// have given to the file.
void takeAccessList(int file, const QByteArray& target, const struct stat& old)
{
    using Entry = AccessList::Entry;
    constexpr char name[] = "system.posix_acl_access";
    AccessList list;
    struct stat own;
    const ssize_t size = ::getxattr(target.constData(), name, &list, sizeof list - 2 * sizeof(Entry));
    if (size < 0 && errno == ENODATA)
        ::fremovexattr(file, name);
    if (size <= 0 || ::fstat(file, &own) != 0)
        return;

    Entry* const begin = list.entries.data();
    Entry* end = begin + (size_t(size) - sizeof list.version) / sizeof(Entry);
    const auto permissionsOf = [&](quint16 kind) -> quint16& {
        return std::find_if(begin, end, [kind](const Entry& entry) { return entry.kind == kind; })
            ->permissions;
    };
    const auto add = [&](const Entry& added) {
        end = std::remove_if(begin, end, [&added](const Entry& entry) {
            return entry.kind == added.kind && entry.id == added.id;
        });
        Entry* const place =
            std::find_if(begin, end, [&added](const Entry& entry) { return entry.kind > added.kind; });
        std::copy_backward(place, end, end + 1);
        *place = added;
        ++end;
    };
    if (own.st_uid != old.st_uid)
        add({AccessList::User, permissionsOf(AccessList::Owner), old.st_uid});
    if (own.st_gid != old.st_gid) {
        add({AccessList::Group, permissionsOf(AccessList::OwnGroup), old.st_gid});
        permissionsOf(AccessList::OwnGroup) = permissionsOf(AccessList::Others);
    }
    const auto newSize = size_t(reinterpret_cast<char*>(end) - reinterpret_cast<char*>(&list));
    if (::fsetxattr(file, name, &list, newSize, 0) != 0) {
        // The old file's mode has the group permissions of the whole list, which can be more than the
        // group's.
        ::fchmod(file, old.st_mode & (S_IRWXU | S_IRWXO | mode_t(permissionsOf(AccessList::OwnGroup)) << 3));
        ::fremovexattr(file, name);
    }
}

// Lets the same users access the file as the old one, so that nobody gains or loses access when it is
// replaced.
bool takeAccess(int file, const QByteArray& target, const struct stat& old, UnfinishedFile::Readers readers)
{
    struct stat own;
    if (::fstat(file, &own) != 0)
        return false;
    const bool isSameGroup = takeOwner(file, own, old);
    mode_t permissions = old.st_mode & 0777;
    if (readers == UnfinishedFile::Readers::UserOnly)
        permissions &= S_IRWXU;
    else if (!isSameGroup)
        permissions = (permissions & ~mode_t(S_IRWXG)) | (permissions & S_IRWXO) << 3;
    // On disks that don't store permissions, all files have the same ones, and not every user may set them.
    if (permissions != (own.st_mode & 0777) && ::fchmod(file, permissions) != 0)
        return false;
    if (readers == UnfinishedFile::Readers::AsBefore)
        takeAccessList(file, target, old);
    return true;
}

bool prepare(int file, const QByteArray& target, UnfinishedFile::Readers readers)
{
    struct stat old;
    if (::stat(target.constData(), &old) == 0) {
        errno = EISDIR;
        if (S_ISDIR(old.st_mode))
            return false;
        // If the old file is write-protected, it isn't replaced either.
        if (::access(target.constData(), W_OK) != 0 || !takeAccess(file, target, old, readers))
            return false;
    }
    return ::ftruncate(file, 0) == 0;
}

// Replaces a new file by one in the same folder that has no name, and clears `name`. Changes nothing if the
// disk doesn't support this.
void replaceByUnnamed(FileDescriptor& file, QByteArray& name, const QString& folder, mode_t permissions)
{
    FileDescriptor unnamed(
        ::open(QFile::encodeName(folder).constData(), O_TMPFILE | O_RDWR | O_CLOEXEC, permissions));
    struct stat own;
    struct stat named;
    if (unnamed < 0 || !lock(unnamed, false) || ::fstat(unnamed, &own) != 0 || ::fstat(file, &named) != 0 ||
        !takeOwner(unnamed, own, named))
        return;
    // Removed while the file is locked. Afterwards, another writer may use the name.
    ::unlink(name.constData());
    name.clear();
    file = std::move(unnamed);
}

} // namespace

void beginToDisk(int file)
{
    ::sync_file_range(file, 0, 0, SYNC_FILE_RANGE_WRITE);
}

bool bringToDisk(int file)
{
    return ::fdatasync(file) == 0 || errno == EINVAL || errno == ENOSYS;
}

UnfinishedFile::UnfinishedFile(const QString& path, Others others, Readers readers)
{
    // Set when the file is created: whoever could open the empty file could read what is written later.
    const mode_t permissions = readers == Readers::UserOnly ? 0600 : 0666;
    const QString linked = QFileInfo(path).canonicalFilePath();
    const QFileInfo target(linked.isEmpty() ? QFileInfo(path).absoluteFilePath() : linked);
    makeUserFolder(target.path());
    m_target = QFile::encodeName(target.filePath());
    for (int number = 0; number < MostWriters;) {
        m_name = nameBeside(target, number);
        FileDescriptor file(
            ::open(m_name.constData(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, permissions));
        if (file < 0) {
            const int reason = errno;
            // In a shared folder, another user may be writing the same file, or have left an unfinished one.
            const bool isOthers = reason == EACCES && ::access(m_name.constData(), F_OK) == 0;
            errno = reason;
            if (!isOthers)
                return;
            ++number;
            continue;
        }
        if (!lock(file, others == Others::Wait)) {
            if (errno != EWOULDBLOCK)
                return;
            ++number;
        } else if (isNamed(file, m_name)) {
            leaveToUser(m_name);
            // Others don't wait for this file, so it needs no name until it is finished. If the program is
            // ended before, nothing is left.
            if (others == Others::PassBy)
                replaceByUnnamed(file, m_name, target.path(), permissions);
            if (prepare(file, m_target, readers)) {
                m_file = std::move(file);
                return;
            }
            const int reason = errno;
            ::unlink(m_name.constData());
            errno = reason;
            // Only its owner can change what another user has left.
            if (reason != EPERM)
                return;
            ++number;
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
    m_isFinished =
        bringToDisk(m_file) && ensureName() && ::rename(m_name.constData(), m_target.constData()) == 0;
    return m_isFinished;
}

bool UnfinishedFile::ensureName()
{
    const QByteArray file = "/proc/self/fd/" + QByteArray::number(m_file);
    const QFileInfo target(QFile::decodeName(m_target));
    for (int number = 0; m_name.isEmpty() && number < MostWriters; ++number) {
        const QByteArray name = nameBeside(target, number);
        if (::linkat(AT_FDCWD, file.constData(), AT_FDCWD, name.constData(), AT_SYMLINK_FOLLOW) == 0)
            m_name = name;
        else if (errno != EEXIST)
            break;
    }
    return !m_name.isEmpty();
}

} // namespace platform
