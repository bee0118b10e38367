#include "platform/krt/KProcessLock.h"

#include "platform/RuntimeFolder.h"
#include "platform/UseLock.h"

#include <QDir>
#include <QFile>

#include <cstdio>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/sysmacros.h>
#include <unistd.h>

namespace {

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

    bool lock(int milliseconds) override { return m_file >= 0 && platform::lockFile(m_file, milliseconds); }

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
