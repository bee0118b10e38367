/*
 * Tells whether the machine has a default route, and reports network changes.
 * isConnectedToInternet() reads the kernel's IPv4 and IPv6 route tables afresh on each call.
 * NetworkWatch instead listens on a netlink socket and uses its messages only as a signal, without
 * parsing them, so a callback that needs the new state has to query it.
 */
#include "platform/NetworkWatch.h"

#include "platform/FileDescriptor.h"

#include <QFile>
#include <QSocketNotifier>

#include <array>
#include <cerrno>

#include <linux/rtnetlink.h>
#include <net/route.h>
#include <sys/socket.h>

namespace platform {

namespace {

// Lines of "/proc/net/route" contain the adapter, destination, gateway, flags and more. All numbers are
// hexadecimal.
bool hasDefaultRoute(const QByteArray& table, int destinationField, int prefixField, int flagsField)
{
    const auto isZero = [](const QByteArray& number) {
        // Accepts any length, as the IPv4 mask "00000000" and the IPv6 prefix length "00" both
        // mean a route to everywhere.
        return !number.isEmpty() && number.count('0') == number.size();
    };
    for (const QByteArray& line : table.split('\n')) {
        const QList<QByteArray> fields = line.simplified().split(' ');
        if (fields.size() <= flagsField || fields.contains("lo"))
            continue;
        // The heading of the IPv4 table needs no special case: its text isn't a number, so the
        // flags become 0 and RTF_UP is missing.
        const uint flags = fields[flagsField].toUInt(nullptr, 16);
        if (isZero(fields[destinationField]) && isZero(fields[prefixField]) && flags & RTF_UP &&
            !(flags & RTF_REJECT))
            return true;
    }
    return false;
}

QByteArray contents(const char* path, bool& isReadable)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    // Never reset to false, so after both calls it tells whether at least one table could be read.
    isReadable = true;
    return file.readAll();
}

} // namespace

bool isConnectedToInternet()
{
    bool isReadable = false;
    const QByteArray table4 = contents("/proc/net/route", isReadable);
    const QByteArray table6 = contents("/proc/net/ipv6_route", isReadable);
    // The numbers are the positions of destination, mask or prefix length, and flags, which differ
    // between the two tables.
    return !isReadable || hasDefaultRoute(table4, 1, 7, 3) || hasDefaultRoute(table6, 0, 1, 8);
}

struct NetworkWatch::Private
{
    FileDescriptor socket;
    // Declared after the socket so that it is destroyed first, while the descriptor it watches
    // still exists.
    std::unique_ptr<QSocketNotifier> notifier;
};

NetworkWatch::NetworkWatch(std::function<void()> changed)
    : d(std::make_unique<Private>())
{
    d->socket = FileDescriptor(::socket(AF_NETLINK, SOCK_RAW | SOCK_CLOEXEC | SOCK_NONBLOCK, NETLINK_ROUTE));
    sockaddr_nl address = {};
    address.nl_family = AF_NETLINK;
    address.nl_groups =
        RTMGRP_LINK | RTMGRP_IPV4_IFADDR | RTMGRP_IPV4_ROUTE | RTMGRP_IPV6_IFADDR | RTMGRP_IPV6_ROUTE;
    // By default, the system would use the process ID as the port, which the browser engine needs for itself.
    // Process IDs have 22 bits, so this range distinguishes the watches of a process.
    constexpr quint32 MostWatches = 512;
    bool isBound = false;
    for (quint32 watch = 0; !isBound; ++watch) {
        // For process 0x1234, the first watch tries port 0x80001234 and the second 0x80401234.
        address.nl_pid = 0x80000000U | watch << 22 | quint32(::getpid());
        isBound = bind(d->socket, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
        // Only a port in use is worth another try. Returning here leaves the notifier null, which
        // isValid() reports.
        if (!isBound && (errno != EADDRINUSE || watch + 1 == MostWatches))
            return;
    }
    d->notifier = std::make_unique<QSocketNotifier>(d->socket, QSocketNotifier::Read);
    QObject::connect(d->notifier.get(), &QSocketNotifier::activated, d->notifier.get(),
                     [file = int(d->socket), changed = std::move(changed)] {
                         std::array<char, 8192> messages;
                         // Reads until the socket is empty, or the notifier would fire again for
                         // the rest. A burst of messages thus leads to one call.
                         while (recv(file, messages.data(), messages.size(), 0) > 0) {
                         }
                         changed();
                     });
}

NetworkWatch::~NetworkWatch() = default;

bool NetworkWatch::isValid() const
{
    return d->notifier != nullptr;
}

} // namespace platform
