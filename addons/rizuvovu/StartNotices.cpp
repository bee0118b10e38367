#include "StartNotices.h"

#include <cstddef>
#include <cstring>

#include <fcntl.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

constexpr int LongestWait = 2000; // ms

// Room for one descriptor that goes along.
union Attachment {
    cmsghdr header;
    char bytes[CMSG_SPACE(sizeof(int))];
};

} // namespace

StartNotices::StartNotices()
{
    if (::socketpair(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0, m_sockets) != 0)
        m_sockets[0] = m_sockets[1] = -1;
}

bool StartNotices::sendWith(const StartNotice& notice, int answer, platform::KernelEvent& event) const
{
    iovec data = {const_cast<StartNotice*>(&notice),
                  offsetof(StartNotice, path) + std::strlen(notice.path) + 1};
    msghdr message = {};
    message.msg_iov = &data;
    message.msg_iovlen = 1;
    Attachment attachment = {};
    if (answer >= 0) {
        message.msg_control = attachment.bytes;
        message.msg_controllen = sizeof attachment.bytes;
        attachment.header.cmsg_level = SOL_SOCKET;
        attachment.header.cmsg_type = SCM_RIGHTS;
        attachment.header.cmsg_len = CMSG_LEN(sizeof answer);
        std::memcpy(CMSG_DATA(&attachment.header), &answer, sizeof answer);
    }
    const bool isSent = ::sendmsg(m_sockets[1], &message, MSG_DONTWAIT | MSG_NOSIGNAL) > 0;
    ::eventfd_write(event.handle(), 1);
    return isSent;
}

void StartNotices::send(const StartNotice& notice, platform::KernelEvent& event) const
{
    sendWith(notice, -1, event);
}

bool StartNotices::ask(const StartNotice& notice, platform::KernelEvent& event) const
{
    int answer[2];
    if (::pipe2(answer, O_CLOEXEC) != 0)
        return false;
    const bool isSent = sendWith(notice, answer[1], event);
    ::close(answer[1]);
    char isYes = 0;
    pollfd wait = {answer[0], POLLIN, 0};
    const bool isAnswered =
        isSent && ::poll(&wait, 1, LongestWait) > 0 && ::read(answer[0], &isYes, sizeof isYes) == 1;
    ::close(answer[0]);
    return isAnswered && isYes;
}

bool StartNotices::receive(StartNotice& notice, int& answer) const
{
    iovec data = {&notice, sizeof notice};
    Attachment attachment = {};
    msghdr message = {};
    message.msg_iov = &data;
    message.msg_iovlen = 1;
    message.msg_control = attachment.bytes;
    message.msg_controllen = sizeof attachment.bytes;
    answer = -1;
    if (::recvmsg(m_sockets[0], &message, MSG_DONTWAIT | MSG_CMSG_CLOEXEC) <= 0)
        return false;
    notice.path[sizeof notice.path - 1] = 0;
    const cmsghdr* const attached = CMSG_FIRSTHDR(&message);
    if (attached && attached->cmsg_type == SCM_RIGHTS)
        std::memcpy(&answer, CMSG_DATA(attached), sizeof answer);
    return true;
}
