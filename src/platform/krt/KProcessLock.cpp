#include "platform/krt/KProcessLock.h"

#include "platform/RuntimeFolder.h"

#include <QDir>
#include <QElapsedTimer>
#include <QFile>

#include <algorithm>
#include <cerrno>
#include <cstdio>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/sysmacros.h>
#include <unistd.h>

namespace {

constexpr int LongestPause = 10000;

class ProcessLock : public IKProcessLockInstance
{
public:
    explicit ProcessLock(const QString& name)
    {
        const QString folder = platform::runtimeFolder();
        if (folder.isEmpty())
            return;
        QDir(folder).mkdir("locks");
        const QByteArray file = QFile::encodeName(folder + "/locks/" + platform::fileNameFor(name));
        m_file = ::open(file.constData(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600);
    }

    ~ProcessLock() override
    {
        if (m_file >= 0)
            ::close(m_file);
    }

    bool lock(int milliseconds) override
    {
        if (m_file < 0)
            return false;
        QElapsedTimer timer;
        timer.start();
        // flock has no time limit, so the lock is tried again and again, with growing pauses.
        for (int pause = 100;; pause = std::min(pause * 2, LongestPause)) {
            if (::flock(m_file, milliseconds < 0 ? LOCK_EX : LOCK_EX | LOCK_NB) == 0)
                return true;
            if (errno != EINTR && errno != EWOULDBLOCK)
                return false;
            if (milliseconds >= 0 && timer.hasExpired(milliseconds))
                return false;
            if (errno == EWOULDBLOCK)
                ::usleep(useconds_t(pause));
        }
    }

    bool isPossible() const override { return m_file >= 0; }

    void unlock() override
    {
        if (m_file >= 0)
            ::flock(m_file, LOCK_UN);
    }

    // Reads the kernel's list of locks, because trying the lock would block others for a moment.
    bool isLocked() const override
    {
        struct stat state;
        QFile locks("/proc/locks");
        if (m_file < 0 || ::fstat(m_file, &state) != 0 || !locks.open(QFile::ReadOnly))
            return false;
        char place[64];
        std::snprintf(place, sizeof place, " %02x:%02x:%llu ", major(state.st_dev), minor(state.st_dev),
                      static_cast<unsigned long long>(state.st_ino));
        return locks.readAll().contains(place);
    }

    void release() override { delete this; }

private:
    int m_file = -1;
};

} // namespace

IKProcessLockInstance::~IKProcessLockInstance() = default;

IKProcessLockInstance* _XCreateKProcessLockInstance(const char* name)
{
    return new ProcessLock(QString::fromUtf8(name));
}
