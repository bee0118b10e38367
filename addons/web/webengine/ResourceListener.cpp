#include "ResourceListener.h"

#include "ResourceConnection.h"

#include <QTcpSocket>

#include <linux/filter.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <dirent.h>
#include <unistd.h>

namespace webengine {

namespace {

// The number of foreign connections per second that counts as a flood. After FloodTime, it is checked again.
constexpr int ManyStrangers = 50;
constexpr std::chrono::seconds FloodTime{10};
// Shorter than a second, after which the system repeats the first packet of a page's connection.
constexpr std::chrono::milliseconds AdmissionTime{200};
// More than the engine's connections. The filter needs two steps for each.
constexpr std::size_t MaxAdmittedCount = 500;

using NameFunction = int (*)(int, sockaddr*, socklen_t*);

// Returns the address of an IPv4 socket, or an empty address.
sockaddr_in nameOf(int descriptor, NameFunction readName)
{
    sockaddr_in name = {};
    socklen_t size = sizeof(name);
    const bool isFine = readName(descriptor, reinterpret_cast<sockaddr*>(&name), &size) == 0;
    return isFine && name.sin_family == AF_INET ? name : sockaddr_in();
}

bool isSame(const sockaddr_in& first, const sockaddr_in& second)
{
    return first.sin_port == second.sin_port && first.sin_addr.s_addr == second.sin_addr.s_addr;
}

// Calls visit for each open file of this process, which also has the engine's connections.
template<typename Visit>
void visitOwnFiles(const Visit& visit)
{
    const std::unique_ptr<DIR, int (*)(DIR*)> files(::opendir("/proc/self/fd"), ::closedir);
    while (const dirent* const file = files ? ::readdir(files.get()) : nullptr)
        visit(std::atoi(file->d_name));
}

bool isOwn(int descriptor)
{
    const sockaddr_in here = nameOf(descriptor, ::getsockname);
    const sockaddr_in there = nameOf(descriptor, ::getpeername);
    bool isFound = false;
    visitOwnFiles([&](int file) {
        isFound = isFound || (there.sin_port && isSame(nameOf(file, ::getsockname), there) &&
                              isSame(nameOf(file, ::getpeername), here));
    });
    return isFound;
}

} // namespace

ResourceListener::ResourceListener(ResourceOffers& offers, QObject* parent)
    : QTcpServer(parent)
    , m_offers(offers)
{
    m_counting.setSingleShot(true);
    m_counting.setInterval(std::chrono::seconds(1));
    m_flood.setSingleShot(true);
    m_flood.setInterval(FloodTime);
    m_admitting.setInterval(AdmissionTime);
    connect(&m_admitting, &QTimer::timeout, this, &ResourceListener::admitOwnOnly);
    connect(&m_flood, &QTimer::timeout, this, [this] {
        m_admitting.stop();
        const int unused = 0;
        ::setsockopt(int(socketDescriptor()), SOL_SOCKET, SO_DETACH_FILTER, &unused, sizeof(unused));
    });
}

void ResourceListener::incomingConnection(qintptr descriptor)
{
    if (isOwn(int(descriptor))) {
        auto* const socket = new QTcpSocket(this);
        socket->setSocketDescriptor(descriptor);
        new ResourceConnection(socket, m_offers);
        return;
    }
    ::close(int(descriptor));
    countStranger();
}

void ResourceListener::countStranger()
{
    if (!m_counting.isActive()) {
        m_counting.start();
        m_strangerCount = 0;
    }
    if (++m_strangerCount < ManyStrangers || m_flood.isActive())
        return;
    m_flood.start();
    m_admitting.start();
    admitOwnOnly();
}

// Makes the system drop connections from other programs. Those of this program are known by their ports,
// which no other program can have at the same time.
void ResourceListener::admitOwnOnly()
{
    std::vector<quint16> ports;
    visitOwnFiles([&](int file) {
        const sockaddr_in name = nameOf(file, ::getsockname);
        if (name.sin_addr.s_addr == htonl(INADDR_LOOPBACK) && ports.size() < MaxAdmittedCount)
            ports.push_back(ntohs(name.sin_port));
    });
    // Packets of existing connections pass.
    constexpr quint32 FlagsPlace = 13, BeginFlag = 2, SenderPlace = quint32(SKF_NET_OFF) + 12;
    const sock_filter pass = BPF_STMT(BPF_RET | BPF_K, quint32(-1));
    const sock_filter drop = BPF_STMT(BPF_RET | BPF_K, 0);
    std::vector<sock_filter> steps = {
        BPF_STMT(BPF_LD | BPF_B | BPF_ABS, FlagsPlace),
        BPF_JUMP(BPF_JMP | BPF_JSET | BPF_K, BeginFlag, 1, 0),
        pass,
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, SenderPlace),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, INADDR_LOOPBACK, 1, 0),
        drop,
        BPF_STMT(BPF_LD | BPF_H | BPF_ABS, 0),
    };
    for (const quint16 port : ports) {
        steps.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, port, 0, 1));
        steps.push_back(pass);
    }
    steps.push_back(drop);
    const sock_fprog filter = {static_cast<unsigned short>(steps.size()), steps.data()};
    ::setsockopt(int(socketDescriptor()), SOL_SOCKET, SO_ATTACH_FILTER, &filter, sizeof(filter));
}

} // namespace webengine
