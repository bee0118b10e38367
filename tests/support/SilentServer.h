#pragma once

#include <QFile>
#include <QTemporaryDir>

#include <utility>

#include <fcntl.h>
#include <sched.h>
#include <sys/mount.h>
#include <unistd.h>

namespace support {

// A network folder that never answers, mounted for this process only. Needs root's rights.
class SilentServer
{
public:
    SilentServer()
    {
        if (::unshare(CLONE_NEWNS) == 0 && ::mount(nullptr, "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0)
            sleep();
    }
    ~SilentServer() { wake(); }
    Q_DISABLE_COPY(SilentServer)

    QByteArray folder() const { return QFile::encodeName(m_folder.path()); }
    // Lets the folder answer, like a disk that was asleep.
    void wake()
    {
        if (isMounted)
            ::umount2(folder().constData(), MNT_DETACH);
        if (m_device >= 0)
            ::close(std::exchange(m_device, -1));
        isMounted = false;
    }
    // Stops answering again after wake().
    void sleep()
    {
        m_device = ::open("/dev/fuse", O_RDWR | O_CLOEXEC);
        const QByteArray options = "rootmode=40000,user_id=0,group_id=0,fd=" + QByteArray::number(m_device);
        isMounted = m_device >= 0 && ::mount("server:/files", folder().constData(), "fuse.sshfs",
                                             MS_NOSUID | MS_NODEV, options.constData()) == 0;
    }

    bool isMounted = false;

private:
    const QTemporaryDir m_folder;
    int m_device = -1;
};

} // namespace support
