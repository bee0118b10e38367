/*
 * Connects processes through Unix sockets whose paths are hashed from pipe names. A client passes
 * the result of pipePath() to connectToPipe(), then reads and writes without blocking. Both
 * directions reduce the system's answer to the same three cases in transferred(), which relies on
 * errno being cleared just before the call.
 */
#include "platform/LocalPipe.h"

#include "platform/RuntimeFolder.h"

#include <QCryptographicHash>
#include <QDeadlineTimer>
#include <QFile>

#include <cerrno>
#include <cstring>

#include <poll.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

namespace platform {

namespace {

constexpr int BusyLimit = 5000;
constexpr int RetryInterval = 5;

// The number of bytes that a pipe can hold in each direction before writing must wait. The system may allow
// less.
constexpr int Capacity = 0x80000;

// A transfer of 0 bytes counts as the end, so callers must pass a size above 0.
int transferred(ssize_t size)
{
    if (size > 0)
        return int(size);
    return size < 0 && (errno == EAGAIN || errno == EINTR) ? 0 : -1;
}

} // namespace

QString pipePath(const QString& name)
{
    const QString folder = runtimeFolder();
    if (folder.isEmpty())
        return QString();
    const QString prefix = "\\\\.\\pipe\\";
    // "Chat" and "\\.\pipe\chat" give the same path. The "/pipe-" and 32 digits take 38 bytes,
    // which leaves 69 of the 107 for the folder.
    const QString plain = (name.startsWith(prefix) ? name.mid(prefix.size()) : name).toLower();
    // The path of a socket can have 107 bytes.
    return folder + "/pipe-" +
           QString::fromLatin1(
               QCryptographicHash::hash(plain.toUtf8(), QCryptographicHash::Sha256).toHex().left(32));
}

bool isOwnPipe(int pipe)
{
    ucred peer = {};
    socklen_t size = sizeof(peer);
    return ::getsockopt(pipe, SOL_SOCKET, SO_PEERCRED, &peer, &size) == 0 && peer.uid == ::getuid();
}

int connectToPipe(const QString& path, KernelEvent& giveUp)
{
    const QByteArray name = QFile::encodeName(path);
    sockaddr_un address = {};
    address.sun_family = AF_UNIX;
    // One byte must remain for the final zero, which the cleared struct supplies.
    if (name.isEmpty() || std::size_t(name.size()) >= sizeof(address.sun_path)) {
        errno = name.isEmpty() ? ENOENT : ENAMETOOLONG;
        return -1;
    }
    std::memcpy(address.sun_path, name.constData(), std::size_t(name.size()));

    const int pipe = ::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    if (pipe < 0)
        return -1;
    const QDeadlineTimer end(BusyLimit);
    while (::connect(pipe, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0) {
        // Saved because waiting and closing can change errno.
        const int reason = errno;
        // EAGAIN means that the listener's queue is full. Other errors, such as a missing socket,
        // end the attempt at once.
        const bool isBusy = reason == EAGAIN || reason == EINTR;
        if (!isBusy || end.hasExpired() || giveUp.wait(RetryInterval)) {
            ::close(pipe);
            errno = reason;
            return -1;
        }
    }
    return pipe;
}

void widenPipe(int pipe)
{
    ::setsockopt(pipe, SOL_SOCKET, SO_SNDBUF, &Capacity, sizeof(Capacity));
}

int readPipe(int pipe, char* data, int size)
{
    // recv() doesn't set errno when the other side has closed, so an older error would look like
    // the reason.
    errno = 0;
    return transferred(::recv(pipe, data, std::size_t(size), MSG_DONTWAIT));
}

int writePipe(int pipe, const char* data, int size)
{
    return writePipe(pipe, nullptr, 0, data, size);
}

int writePipe(int pipe, const char* start, int startSize, const char* data, int size)
{
    // One call sends both parts, but can stop inside either: with 4 and 100 bytes, a result of 10
    // means all of `start` and 6 bytes of `data`.
    iovec parts[] = {{const_cast<char*>(start), std::size_t(startSize)},
                     {const_cast<char*>(data), std::size_t(size)}};
    msghdr message = {};
    message.msg_iov = parts;
    message.msg_iovlen = std::size(parts);
    errno = 0;
    // Without MSG_NOSIGNAL, writing to a closed connection would raise SIGPIPE, which ends the
    // process by default.
    return transferred(::sendmsg(pipe, &message, MSG_DONTWAIT | MSG_NOSIGNAL));
}

bool waitForRoom(int pipe, int milliseconds)
{
    pollfd request{pipe, POLLOUT, 0};
    return ::poll(&request, 1, milliseconds) > 0;
}

void endPipe(int pipe)
{
    ::shutdown(pipe, SHUT_RDWR);
}

void closePipe(int pipe)
{
    ::close(pipe);
}

} // namespace platform
