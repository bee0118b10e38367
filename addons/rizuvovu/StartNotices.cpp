/*
 * Carries notices through a local datagram socket from the code that starts a program to the
 * broker. The constructor gets the address before the process forks, so a child can send to its
 * copy of it through a new socket of its own. A plain notice is sent and forgotten, while a
 * question takes along one end of a socket pair, through which one byte comes back. receive()
 * drops unsuitable messages and hands over that end, which answer() uses and closes.
 */
#include "StartNotices.h"

#include <cstddef>
#include <cstring>
#include <iterator>

#include <poll.h>
#include <time.h>
#include <unistd.h>

namespace {

constexpr int LongestWait = 2000; // in milliseconds

// The additional data of a notice: the sender's identity and a descriptor.
union Attachments {
    cmsghdr first;
    char bytes[CMSG_SPACE(sizeof(ucred)) + CMSG_SPACE(sizeof(int))];
};

// Uses the monotonic clock, so that setting the system time can't change a wait. For example, 5 s
// and 250000000 ns give 5250.
int64_t now()
{
    timespec time;
    ::clock_gettime(CLOCK_MONOTONIC, &time);
    return time.tv_sec * int64_t(1000) + time.tv_nsec / 1000000;
}

// Continues after signals, for example of children that have ended.
bool waitForYes(int descriptor)
{
    pollfd wait = {descriptor, POLLIN, 0};
    const int64_t end = now() + LongestWait;
    // A signal interrupts poll(), which then starts again with the rest of the time: after 500 ms,
    // 1500 ms are left.
    for (int64_t left = LongestWait; left > 0; left = end - now()) {
        if (::poll(&wait, 1, int(left)) > 0) {
            char isYes = 0;
            // If the other end was closed without an answer, recv() returns 0, which counts as no.
            return ::recv(descriptor, &isYes, sizeof isYes, MSG_DONTWAIT) == 1 && isYes;
        }
    }
    return false;
}

} // namespace

// The system chooses a unique address for the socket, which is released when the process ends.
StartNotices::StartNotices()
    : m_socket(::socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0))
{
    const int isOn = 1;
    auto* const address = reinterpret_cast<sockaddr*>(&m_address);
    m_address.sun_family = AF_UNIX;
    // getsockname() also stores the length, which is part of such an address and is needed for
    // sending. Without SO_PASSCRED, receive() would get no credentials and drop the messages.
    if (::bind(m_socket, address, sizeof m_address.sun_family) == 0 &&
        ::getsockname(m_socket, address, &m_addressSize) == 0 &&
        ::setsockopt(m_socket, SOL_SOCKET, SO_PASSCRED, &isOn, sizeof isOn) == 0)
        return;
    ::close(m_socket);
    m_socket = -1;
}

bool StartNotices::sendWith(const StartNotice& notice, int answer) const
{
    // Sends only the used part of the path: for "/bin/ls", the 16 bytes before the path, 7
    // characters and the final zero make 24.
    iovec data = {const_cast<StartNotice*>(&notice),
                  offsetof(StartNotice, path) + std::strlen(notice.path) + 1};
    msghdr message = {};
    message.msg_name = const_cast<sockaddr_un*>(&m_address);
    message.msg_namelen = m_addressSize;
    message.msg_iov = &data;
    message.msg_iovlen = 1;
    Attachments attachments = {};
    if (answer >= 0) {
        message.msg_control = attachments.bytes;
        message.msg_controllen = CMSG_SPACE(sizeof answer);
        attachments.first.cmsg_level = SOL_SOCKET;
        attachments.first.cmsg_type = SCM_RIGHTS;
        attachments.first.cmsg_len = CMSG_LEN(sizeof answer);
        std::memcpy(CMSG_DATA(&attachments.first), &answer, sizeof answer);
    }
    const int socket = ::socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const bool isSent = ::sendmsg(socket, &message, MSG_DONTWAIT | MSG_NOSIGNAL) > 0;
    ::close(socket);
    return isSent;
}

void StartNotices::send(const StartNotice& notice) const
{
    sendWith(notice, -1);
}

bool StartNotices::ask(const StartNotice& notice) const
{
    int answer[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, answer) != 0)
        return false;
    // The message holds its own reference to answer[1]. Once the copy here is closed, the wait
    // ends early if the broker drops the message or closes its end.
    const bool isSent = sendWith(notice, answer[1]);
    ::close(answer[1]);
    const bool isYes = isSent && waitForYes(answer[0]);
    ::close(answer[0]);
    return isYes;
}

void StartNotices::answer(int descriptor, bool isYes)
{
    const char byte = isYes;
    // The sender may no longer be waiting.
    ::send(descriptor, &byte, sizeof byte, MSG_NOSIGNAL);
    ::close(descriptor);
}

bool StartNotices::receive(StartNotice& notice, pid_t& sender, int& descriptor) const
{
    for (;;) {
        iovec data = {&notice, sizeof notice};
        Attachments attachments = {};
        msghdr message = {};
        message.msg_iov = &data;
        message.msg_iovlen = 1;
        message.msg_control = attachments.bytes;
        // There is no room for a second descriptor, which would never be closed.
        message.msg_controllen = CMSG_SPACE(sizeof(ucred)) + CMSG_LEN(sizeof descriptor);
        const ssize_t size = ::recvmsg(m_socket, &message, MSG_DONTWAIT | MSG_CMSG_CLOEXEC);
        if (size < 0)
            return false;
        // This user ID remains if no credentials arrive, and then fails the comparison below.
        ucred credentials = {0, uid_t(-1), gid_t(-1)};
        descriptor = -1;
        for (cmsghdr* part = CMSG_FIRSTHDR(&message); part; part = CMSG_NXTHDR(&message, part)) {
            if (part->cmsg_type == SCM_CREDENTIALS)
                std::memcpy(&credentials, CMSG_DATA(part), sizeof credentials);
            else if (part->cmsg_type == SCM_RIGHTS)
                std::memcpy(&descriptor, CMSG_DATA(part), sizeof descriptor);
        }
        notice.path[sizeof notice.path - 1] = 0;
        sender = credentials.pid;
        // Any process on the machine could send to the address.
        const bool isWhole = size_t(size) > offsetof(StartNotice, path) &&
                             notice.function < std::size(StartFunctions) &&
                             (notice.kind == StartNotice::IsIntact) == (descriptor >= 0);
        // A question must have a descriptor and a refusal must not, because takeMessage() wouldn't
        // close it. Unsuitable messages are skipped, so that they don't hide a good one behind
        // them.
        if (isWhole && credentials.uid == ::getuid())
            return true;
        if (descriptor >= 0)
            ::close(descriptor);
    }
}
