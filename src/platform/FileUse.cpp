#include "platform/FileUse.h"

#include "platform/FileDescriptor.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QMutex>
#include <QStorageInfo>

#include <algorithm>
#include <array>
#include <cerrno>
#include <csignal>
#include <cstdio>
#include <optional>
#include <vector>

#include <fcntl.h>
#include <mntent.h>
#include <poll.h>
#include <sys/file.h>
#include <unistd.h>

namespace platform {

namespace {

constexpr char MountsFile[] = "/proc/self/mounts";

constexpr const char* ForeignFileSystems[] = {
    "9p",          "afs",        "ceph",      "cifs",    "davfs", "fuse.davfs2", "fuse.gvfsd-fuse",
    "fuse.rclone", "fuse.sshfs", "glusterfs", "iso9660", "ncpfs", "nfs",         "nfs4",
    "smb3",        "smbfs",      "udf",
};

// The kernel grants a lease for reading only if nobody has the file open for writing.
bool isOpenForWriting(int file)
{
    // If somebody opens the file now, this process gets a signal. SIGURG is ignored unless a program handles
    // it.
    ::fcntl(file, F_SETSIG, SIGURG);
    if (::fcntl(file, F_SETLEASE, F_RDLCK) == 0) {
        ::fcntl(file, F_SETLEASE, F_UNLCK);
        return false;
    }
    // Any other error means that this file doesn't support leases.
    return errno == EAGAIN;
}

bool isLocked(int file)
{
    struct flock range = {};
    range.l_type = F_RDLCK;
    range.l_whence = SEEK_SET;
    const bool hasRangeLock = ::fcntl(file, F_OFD_GETLK, &range) == 0 && range.l_type != F_UNLCK;
    return hasRangeLock || (::flock(file, LOCK_SH | LOCK_NB) != 0 && errno == EWOULDBLOCK);
}

bool isRemovable(const QByteArray& device)
{
    const QString name = QString::fromLocal8Bit(device).section('/', -1);
    const QString entry = QFileInfo("/sys/class/block/" + name).canonicalFilePath();
    // A partition's folder is in the folder of its disk.
    for (const QString& folder : {entry, QFileInfo(entry).path()}) {
        QFile file(folder + "/removable");
        if (!entry.isEmpty() && file.open(QIODevice::ReadOnly))
            return file.readAll().trimmed() == "1";
    }
    return false;
}

bool isForeign(const QByteArray& fileSystem)
{
    return std::any_of(std::begin(ForeignFileSystems), std::end(ForeignFileSystems),
                       [&](const char* other) { return fileSystem == other; });
}

// Calls take with the folder, type and device of each mount, in the order in which they were mounted.
template<typename Take>
void forEachMount(Take take)
{
    std::FILE* const mounts = ::setmntent(MountsFile, "re");
    if (!mounts)
        return;
    mntent mount;
    std::array<char, 16384> line;
    while (::getmntent_r(mounts, &mount, line.data(), int(line.size())))
        take(mount.mnt_dir, mount.mnt_type, mount.mnt_fsname);
    ::endmntent(mounts);
}

// Knows which folders are on a network drive or a removable medium. Reads the list of mounts again only when
// the system reports a change. Thread-safe.
class MountedFolders
{
public:
    // Returns false if nothing is mounted there. The path ends with a slash.
    bool isFromElsewhere(const QByteArray& path)
    {
        const QMutexLocker lock(&m_mutex);
        if (hasChanged())
            read();
        Folder* nearest = nullptr;
        for (Folder& folder : m_folders) {
            // If two file systems are mounted in the same place, the later one is visible.
            if (path.startsWith(folder.path) && (!nearest || folder.path.size() >= nearest->path.size()))
                nearest = &folder;
        }
        if (!nearest)
            return false;
        if (!nearest->isFromElsewhere)
            nearest->isFromElsewhere = isRemovable(nearest->device);
        return *nearest->isFromElsewhere;
    }

private:
    struct Folder
    {
        QByteArray path; // with a slash at its end
        QByteArray device;
        std::optional<bool> isFromElsewhere; // empty until the device was checked
    };

    // Returns true for the first call and if the system reports no changes.
    bool hasChanged()
    {
        if (m_file < 0) {
            m_file = FileDescriptor(::open(MountsFile, O_RDONLY | O_CLOEXEC));
            return true;
        }
        pollfd change = {m_file, POLLPRI, 0};
        return ::poll(&change, 1, 0) != 0;
    }

    void read()
    {
        m_folders.clear();
        forEachMount([this](const QByteArray& point, const QByteArray& type, const QByteArray& device) {
            m_folders.push_back({point == "/" ? point : point + '/', device,
                                 isForeign(type) ? std::optional<bool>(true) : std::nullopt});
        });
    }

    QMutex m_mutex;
    FileDescriptor m_file;
    std::vector<Folder> m_folders;
};

} // namespace

bool isFileInUse(const QString& path)
{
    const int file = ::open(QFile::encodeName(path).constData(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
    if (file < 0)
        return true;
    const bool isInUse = isOpenForWriting(file) || isLocked(file);
    ::close(file);
    return isInUse;
}

bool isOnNetworkOrRemovable(const QString& path)
{
    QFileInfo existing(path);
    while (!existing.exists() && !existing.isRoot())
        existing.setFile(existing.path());
    const QStorageInfo storage(existing.absoluteFilePath());
    return isForeign(storage.fileSystemType()) || isRemovable(storage.device());
}

bool isMountedFromElsewhere(const QString& path)
{
    static MountedFolders folders;
    return folders.isFromElsewhere(QFile::encodeName(QDir::cleanPath(path)) + '/');
}

QMap<QString, Mount> mounts()
{
    QMap<QString, Mount> found;
    forEachMount([&found](const QByteArray& point, const QByteArray& type, const QByteArray& device) {
        const bool isServer = isForeign(type) || device.contains(":/") || device.startsWith("//");
        // Behind an autofs mount, the real file system is mounted when somebody accesses it.
        if (type != "autofs")
            found[QFile::decodeName(point)] = {device, isServer && !device.startsWith("/dev/")};
    });
    return found;
}

} // namespace platform
