// Returns the addresses of a host, beginning with those that accept a connection fastest. If a caller can't
// reach an address, it requests the next one.

#include "net/NetworkAddOn.h"

#include <QMap>
#include <QStringList>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#define ENTRY extern "C" __attribute__((visibility("default")))

namespace {

using Clock = std::chrono::steady_clock;
constexpr auto LongestConnect = std::chrono::seconds(3);
constexpr char Service[] = "443";

struct Candidate
{
    QString address;
    Clock::duration time = LongestConnect;
    int socket = -1;
};

struct Host
{
    QStringList addresses;
    int next = 0;
};

// Never destroyed, because the worker's thread can exist longer than static objects.
std::mutex& mutex = *new std::mutex;
QMap<QString, Host>& hosts = *new QMap<QString, Host>;

using AddressList = std::unique_ptr<addrinfo, decltype(&freeaddrinfo)>;

AddressList lookUp(const QString& name, int flags)
{
    addrinfo hints = {};
    hints.ai_socktype = SOCK_STREAM;
    hints.ai_flags = flags;
    addrinfo* list = nullptr;
    if (getaddrinfo(name.toUtf8().constData(), Service, &hints, &list) != 0)
        list = nullptr;
    return {list, &freeaddrinfo};
}

QString textOf(const addrinfo& address)
{
    char text[NI_MAXHOST];
    const int result =
        getnameinfo(address.ai_addr, address.ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    return result == 0 ? QString::fromLatin1(text) : QString();
}

Candidate startConnecting(const addrinfo& address)
{
    Candidate candidate{textOf(address)};
    candidate.socket = ::socket(address.ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    // If there is no route to the address, connecting fails immediately, and the socket then seems to be
    // ready.
    if (candidate.socket >= 0 && connect(candidate.socket, address.ai_addr, address.ai_addrlen) != 0 &&
        errno != EINPROGRESS) {
        close(candidate.socket);
        candidate.socket = -1;
    }
    return candidate;
}

// Connects to all candidates, waits for them or the timeout, and stores how long each has taken.
void measure(std::vector<Candidate>& candidates)
{
    const Clock::time_point start = Clock::now();
    std::vector<pollfd> files;
    size_t answered = 0;
    for (const Candidate& candidate : candidates) {
        files.push_back({candidate.socket, POLLOUT, 0});
        if (candidate.socket < 0)
            ++answered;
    }
    while (answered < candidates.size()) {
        const auto left =
            std::chrono::duration_cast<std::chrono::milliseconds>(start + LongestConnect - Clock::now());
        if (left.count() <= 0 || poll(files.data(), files.size(), int(left.count())) <= 0)
            break;
        for (size_t i = 0; i < files.size(); ++i) {
            if (files[i].fd < 0 || !files[i].revents)
                continue;
            int error = 0;
            socklen_t size = sizeof error;
            getsockopt(files[i].fd, SOL_SOCKET, SO_ERROR, &error, &size);
            if (error == 0)
                candidates[i].time = Clock::now() - start;
            files[i].fd = -1;
            ++answered;
        }
    }
    for (const Candidate& candidate : candidates)
        if (candidate.socket >= 0)
            close(candidate.socket);
}

QStringList byConnectTime(const QStringList& names, int flags)
{
    std::vector<Candidate> candidates;
    for (const QString& name : names) {
        const AddressList list = lookUp(name, flags);
        for (const addrinfo* address = list.get(); address; address = address->ai_next)
            candidates.push_back(startConnecting(*address));
    }
    measure(candidates);
    std::stable_sort(candidates.begin(), candidates.end(),
                     [](const Candidate& a, const Candidate& b) { return a.time < b.time; });
    QStringList addresses;
    for (const Candidate& candidate : candidates)
        if (!candidate.address.isEmpty() && !addresses.contains(candidate.address))
            addresses << candidate.address;
    return addresses;
}

void store(const QString& host, const QStringList& addresses)
{
    const std::lock_guard lock(mutex);
    hosts[host] = {addresses};
}

// Works in the background, on one task at a time. Isn't waited for when the program ends, because a look-up
// takes half a minute if no name server responds.
class Worker
{
public:
    void add(std::function<void()> work)
    {
        const std::lock_guard lock(m_mutex);
        if (m_isQuitting)
            return;
        m_waiting.push_back(std::move(work));
        if (!m_isRunning)
            std::thread([this] { run(); }).detach();
        m_isRunning = true;
        m_changed.notify_all();
    }

    void quit()
    {
        const std::lock_guard lock(m_mutex);
        m_isQuitting = true;
        m_changed.notify_all();
    }

private:
    void run()
    {
        std::unique_lock lock(m_mutex);
        while (true) {
            m_changed.wait(lock, [this] { return m_isQuitting || !m_waiting.empty(); });
            if (m_isQuitting)
                return;
            const std::function<void()> work = std::move(m_waiting.front());
            m_waiting.pop_front();
            lock.unlock();
            work();
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<std::function<void()>> m_waiting;
    bool m_isRunning = false;
    bool m_isQuitting = false;
};

Worker& worker = *new Worker;

} // namespace

// Does nothing, because the settings for the key contain no hosts. A host is looked up when it is first
// needed.
ENTRY void StartBestDnsBind(const QString&) {}

// Returns the addresses immediately. They are sorted if their speed is known.
ENTRY void StartSpecifyHostBestDnsBind(const QString&, const QMap<QString, QStringList>& addresses)
{
    for (auto host = addresses.cbegin(); host != addresses.cend(); ++host)
        store(host.key(), host.value());
    worker.add([addresses] {
        for (auto host = addresses.cbegin(); host != addresses.cend(); ++host)
            store(host.key(), byConnectTime(host.value(), AI_NUMERICHOST));
    });
}

ENTRY void SwitchToNextConnectivityIpAsync(const QString& host)
{
    worker.add([host] { store(host, byConnectTime({host}, 0)); });
}

ENTRY void SwitchToNextIp(const QString& host, QString& address)
{
    std::unique_lock lock(mutex);
    if (!hosts.contains(host)) {
        lock.unlock();
        const QStringList addresses = byConnectTime({host}, 0);
        lock.lock();
        // Another thread may have added the host meanwhile.
        if (!hosts.contains(host))
            hosts[host].addresses = addresses;
    }
    Host& known = hosts[host];
    if (!known.addresses.isEmpty())
        address = known.addresses[known.next++ % known.addresses.size()];
}

ENTRY void DnsBindQuit()
{
    worker.quit();
}

// Does nothing. The system's resolver is used, which supports no other servers, lists or hooks.
ENTRY void SetDnsServerIp(const QString&) {}
ENTRY void KDnsPluginLoadFinished(const QString&) {}
ENTRY void EnableDnshkDetour() {}
ENTRY void _krpt_RemoveDnsResolverHook() {}
