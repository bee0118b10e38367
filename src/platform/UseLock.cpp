/*
 * Represents the use of a file by a flock on a separate file in the runtime folder, so the file
 * itself is never opened and can be replaced meanwhile. share() and claim() differ only in the
 * lock mode, and closing the descriptor ends the lock. lockFile() is independent of this and locks
 * a descriptor that the caller owns.
 */
#include "platform/UseLock.h"

#include "platform/RuntimeFolder.h"

#include <QDir>
#include <QElapsedTimer>
#include <QFile>
#include <QFileInfo>

#include <algorithm>
#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace platform {

namespace {

// Returns the same path for every way to write path, also before the file exists.
QString lockPath(const QString& path)
{
    const QString folder = runtimeFolder();
    if (folder.isEmpty())
        return QString();
    QDir(folder).mkdir("use");
    const QFileInfo file(path);
    // This is empty while the file doesn't exist. Then only its folder is resolved and the name is
    // appended.
    const QString real = file.canonicalFilePath();
    return folder + "/use/" +
           fileNameFor(real.isEmpty() ? QFileInfo(file.path()).canonicalFilePath() + '/' + file.fileName()
                                      : real);
}

} // namespace

UseLock::~UseLock()
{
    release();
}

bool UseLock::share(const QString& path)
{
    return lock(path, LOCK_SH);
}

bool UseLock::claim(const QString& path)
{
    return lock(path, LOCK_EX);
}

void UseLock::release()
{
    if (m_file >= 0)
        ::close(m_file);
    m_file = -1;
}

bool UseLock::lock(const QString& path, int mode)
{
    // Locks of separately opened descriptors conflict even within a process, so the object's own
    // shared lock would make a later claim() fail.
    release();
    const QByteArray name = QFile::encodeName(lockPath(path));
    m_file = ::open(name.constData(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600);
    if (m_file < 0)
        return mode == LOCK_SH;
    if (::flock(m_file, mode | LOCK_NB) == 0)
        return true;
    release();
    return false;
}

bool lockFile(int file, int milliseconds)
{
    constexpr int LongestPause = 1000; // in microseconds
    QElapsedTimer timer;
    timer.start();
    // flock has no time limit, so the lock is tried again and again, with growing pauses.
    for (int pause = 100;; pause = std::min(pause * 2, LongestPause)) {
        // Without a limit, flock itself waits, and the loop repeats only after a signal. Otherwise
        // the pauses are 100, 200, 400, 800 and then 1000 microseconds.
        if (::flock(file, milliseconds < 0 ? LOCK_EX : LOCK_EX | LOCK_NB) == 0)
            return true;
        if (errno != EINTR && errno != EWOULDBLOCK)
            return false;
        if (milliseconds >= 0 && timer.hasExpired(milliseconds))
            return false;
        if (errno == EWOULDBLOCK)
            ::usleep(useconds_t(pause));
    }
}

} // namespace platform
