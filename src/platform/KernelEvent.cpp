/*
 * Builds events on descriptors that poll() can watch: an eventfd without a name, a named pipe with
 * one. An event is set while its descriptor has data, and reading the data resets it. wait()
 * combines isSignalled(), which only looks, with passSignalled(), which takes the data if the
 * event is automatic. Several threads can see the same signal, but only the one whose read
 * succeeds continues.
 */
#include "platform/KernelEvent.h"

#include "platform/FileDescriptor.h"
#include "platform/RuntimeFolder.h"

#include <QDir>
#include <QFile>

#include <chrono>
#include <mutex>
#include <unordered_set>

#include <fcntl.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/stat.h>
#include <unistd.h>

namespace platform {

namespace {

// Remembers which events are automatic, because the kernel doesn't know.
struct AutomaticEvents
{
    std::mutex mutex;
    std::unordered_set<KernelHandle> handles;

    bool contains(KernelHandle handle)
    {
        std::lock_guard lock(mutex);
        return handles.count(handle) > 0;
    }
};

AutomaticEvents& automaticEvents()
{
    // Never deleted, so that static events can still unregister themselves while the program
    // exits.
    static auto* all = new AutomaticEvents;
    return *all;
}

// A named event is a pipe with the smallest possible capacity, so that one call reads all its data, however
// often the event was set.
constexpr int PipeSize = 4096;

// Doesn't block, because the descriptors are opened as nonblocking. If another thread has emptied
// it first, read() fails and the result is false.
bool takeDown(KernelHandle handle)
{
    char signals[PipeSize];
    return ::read(handle, signals, sizeof signals) > 0;
}

int openPipe(const QString& name, bool isMade)
{
    const QString folder = runtimeFolder();
    if (folder.isEmpty() || name.isEmpty())
        return -1;
    const QByteArray path = QFile::encodeName(folder + "/events/" + fileNameFor(name));
    if (isMade) {
        QDir(folder).mkdir("events");
        ::mkfifo(path.constData(), 0600);
    }
    // Opened for both directions, so that opening doesn't depend on another process and the pipe
    // never reports an end.
    return ::open(path.constData(), O_RDWR | O_NONBLOCK | O_CLOEXEC | O_NOFOLLOW);
}

// Each process that uses the event holds a shared lock, which shows others that the event exists.
int openNamedEvent(const QString& name)
{
    const int pipe = openPipe(name, true);
    // The zeros matter: they select the whole file, and this kind of lock requires a process
    // number of 0. The kernel drops the lock with the last descriptor, even after a crash.
    struct flock shared = {};
    shared.l_type = F_RDLCK;
    ::fcntl(pipe, F_OFD_SETLK, &shared);
    ::fcntl(pipe, F_SETPIPE_SZ, PipeSize);
    return pipe;
}

} // namespace

KernelEvent::KernelEvent(Reset reset)
    : KernelEvent(::eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK), reset)
{}

KernelEvent::KernelEvent(const QString& name, Reset reset)
    : KernelEvent(openNamedEvent(name), reset)
{}

KernelEvent::KernelEvent(KernelHandle handle, Reset reset)
    : m_handle(handle)
    , m_reset(reset)
{
    if (reset == Reset::Automatic) {
        std::lock_guard lock(automaticEvents().mutex);
        automaticEvents().handles.insert(m_handle);
    }
}

KernelEvent::~KernelEvent()
{
    // Must happen before close(). Afterwards, another thread could get the same number for a new
    // event, whose entry would then be erased.
    if (m_reset == Reset::Automatic) {
        std::lock_guard lock(automaticEvents().mutex);
        automaticEvents().handles.erase(m_handle);
    }
    if (m_handle >= 0)
        ::close(m_handle);
}

bool KernelEvent::exists(const QString& name)
{
    const FileDescriptor pipe(openPipe(name, false));
    struct flock exclusive = {};
    exclusive.l_type = F_WRLCK;
    // Only asks whether an exclusive lock would be possible. The kernel answers F_UNLCK if nobody
    // holds a shared one.
    return pipe >= 0 && ::fcntl(pipe, F_OFD_GETLK, &exclusive) == 0 && exclusive.l_type != F_UNLCK;
}

// Writes eight bytes to either kind of descriptor. If a pipe is full, the write fails, but the
// event is already set.
void KernelEvent::set()
{
    ::eventfd_write(m_handle, 1);
}

void KernelEvent::reset()
{
    takeDown(m_handle);
}

bool KernelEvent::wait(int milliseconds)
{
    // poll() ignores negative descriptors, so an unlimited wait would never end.
    if (!isValid())
        return false;
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::milliseconds(milliseconds);
    for (;;) {
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
        if (isSignalled(m_handle, milliseconds < 0 ? -1 : int(qMax<qint64>(left, 0)))) {
            // If another thread was faster, the loop waits again for the time that is left.
            if (passSignalled(m_handle))
                return true;
        } else if (milliseconds >= 0 && Clock::now() >= end) {
            return false;
        }
    }
}

bool passSignalled(KernelHandle handle)
{
    return !automaticEvents().contains(handle) || takeDown(handle);
}

bool isSignalled(KernelHandle handle, int milliseconds)
{
    pollfd request{handle, POLLIN, 0};
    return ::poll(&request, 1, milliseconds) > 0;
}

// Doesn't tell which of the two was signalled, and resets neither.
bool isEitherSignalled(KernelHandle first, KernelHandle second, int milliseconds)
{
    pollfd requests[] = {{first, POLLIN, 0}, {second, POLLIN, 0}};
    return ::poll(requests, std::size(requests), milliseconds) > 0;
}

} // namespace platform
