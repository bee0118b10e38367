#include "ResourceServer.h"

#include "ResourceConnection.h"
#include "ResourceListener.h"

#include <QCryptographicHash>
#include <QFileInfo>
#include <QHostAddress>
#include <QMap>
#include <QThread>
#include <QUuid>

#include <deque>

namespace webengine {

namespace {

constexpr int TicketLength = 32;
// The number of stored resources. Older ones are stored again when a page requests them.
constexpr std::size_t MaxOfferCount = 4096;
// The size in bytes of the stored resources that aren't in files. A page requests all its pictures first, and
// then fetches a few at a time, so those that it hasn't fetched yet can have more for LongestFetching. A page
// that replaces its pictures very often never fetches most of them, so all have MaxWaitingSize at most.
constexpr qint64 MaxDataSize = 256 << 20;
constexpr qint64 MaxWaitingSize = 1 << 30;
constexpr std::chrono::minutes LongestFetching{1};
// The port at which this process serves its resources. It stays the same until the process ends, because the
// engine learns it only when it starts.
quint16 thePort = 0;
// Whether the engine connects to thePort for all origins. If not, the server listens at each one's address.
bool hasEngineSwitch = true;

QUrl originOf(const QUrl& url)
{
    QUrl origin;
    origin.setScheme(url.scheme() == PartScheme ? "http" : url.scheme());
    origin.setHost(url.host());
    origin.setPort(url.port());
    return origin;
}

QByteArray ticketOf(const QUrl& url)
{
    return url.path().mid(1, TicketLength).toLatin1();
}

// Returns the address that pages of the origin have in the engine. It must stay the same in all programs and
// versions, because pages store data under it.
QUrl placeOf(const QUrl& origin)
{
    const QByteArray sum = QCryptographicHash::hash(origin.toEncoded(), QCryptographicHash::Sha256);
    const auto byte = [&](int i) { return quint32(uchar(sum[i])); };
    QUrl place;
    place.setScheme("http");
    place.setHost(QHostAddress(127u << 24 | byte(0) << 16 | byte(1) << 8 | (1 + byte(2) % 254)).toString());
    place.setPort(int(49152 + (byte(3) << 8 | byte(4)) % 16000));
    return place;
}

// Returns whether other local servers have such addresses, so that the engine must connect to the host itself
// and not to thePort.
bool isUsualHost(const QString& host)
{
    return host.startsWith("127.0.0.") || host == "127.0.1.1";
}

std::unique_ptr<ResourceServer>& theServer()
{
    static std::unique_ptr<ResourceServer> server;
    return server;
}

} // namespace

struct ResourceServer::Private
{
    // Belongs to the thread, as do the connections.
    QObject worker;
    QThread thread;
    ResourceOffers offers;
    // Charts and other data, of which a page can request more and more, don't replace files. A long text that
    // the program has loaded is in a file, and only stored once.
    std::deque<QByteArray> fileTickets;
    std::deque<QByteArray> dataTickets;
    qint64 dataSize = 0;
    QMap<QUrl, QByteArray> ticketOf;
    QMap<QUrl, QUrl> originAt; // keyed by the address in the engine

    quint16 listen(const QHostAddress& address, quint16 usualPort);
    void start();
};

bool isSameOrigin(const QUrl& first, const QUrl& second)
{
    return originOf(first) == originOf(second);
}

ResourceServer& ResourceServer::instance()
{
    if (!theServer())
        theServer().reset(new ResourceServer);
    return *theServer();
}

void ResourceServer::end()
{
    theServer() = nullptr;
}

ResourceServer::ResourceServer()
    : d(new Private)
{}

ResourceServer::~ResourceServer()
{
    if (!d->thread.isRunning())
        return;
    QMetaObject::invokeMethod(
        &d->worker, [this] { qDeleteAll(d->worker.children()); }, Qt::BlockingQueuedConnection);
    d->thread.quit();
    d->thread.wait();
}

// Returns the port, which is another one if the usual one isn't free.
quint16 ResourceServer::Private::listen(const QHostAddress& address, quint16 usualPort)
{
    quint16 port = 0;
    QMetaObject::invokeMethod(
        &worker,
        [&] {
            auto* const listener = new ResourceListener(offers, &worker);
            if (!listener->listen(address, usualPort))
                listener->listen(address);
            port = listener->serverPort();
        },
        Qt::BlockingQueuedConnection);
    return port;
}

void ResourceServer::Private::start()
{
    if (thread.isRunning())
        return;
    thread.setObjectName("web resources");
    worker.moveToThread(&thread);
    thread.start();
    thePort = listen(QHostAddress::LocalHost, thePort);
}

QByteArray ResourceServer::engineSwitch()
{
    d->start();
    // The ports of placeOf() have five digits. The exceptions are those of isUsualHost().
    return "\"--host-resolver-rules=MAP 127.*:????? 127.0.0.1:" + QByteArray::number(thePort) +
           ", EXCLUDE 127.0.0.*, EXCLUDE 127.0.1.1\"";
}

void ResourceServer::doWithoutSwitch()
{
    hasEngineSwitch = false;
}

QUrl ResourceServer::offer(const QUrl& asked, const Resource& resource)
{
    d->start();
    const QUrl origin = originOf(asked);
    QUrl place = d->originAt.key(origin, placeOf(origin));
    const bool isMapped = hasEngineSwitch && !isUsualHost(place.host());
    if (!isMapped && !d->originAt.contains(place))
        place.setPort(d->listen(QHostAddress(place.host()), quint16(place.port())));
    d->originAt[place] = origin;
    const QUrl key = asked.adjusted(QUrl::RemoveFragment);
    const QDateTime changed = resource.file.isEmpty() ? QDateTime() : QFileInfo(resource.file).lastModified();
    const bool hasData = !resource.data.isEmpty();
    std::deque<QByteArray>& tickets = hasData ? d->dataTickets : d->fileTickets;
    QByteArray& ticket = d->ticketOf[key];
    // A page keeps its copy of a resource, so a changed resource needs another address.
    const ResourceOffers::Offer last = d->offers.find(ticket);
    if (ticket.isEmpty() || last.changed != changed || last.resource.data != resource.data) {
        ticket = QUuid::createUuid().toString(QUuid::Id128).toLatin1();
        tickets.push_back(ticket);
        d->dataSize += resource.data.size();
    }
    d->offers.set(ticket, {key, resource, changed, QDeadlineTimer(LongestFetching)});

    QUrl url = asked;
    url.setScheme(place.scheme());
    url.setHost(place.host());
    url.setPort(place.port());
    url.setPath('/' + QString::fromLatin1(ticket) + asked.path(QUrl::FullyEncoded), QUrl::TolerantMode);

    // The latest resource stays in any case.
    for (auto oldest = tickets.begin(); oldest + 1 < tickets.end();) {
        const bool isFull = tickets.size() > MaxOfferCount || (hasData && d->dataSize > MaxWaitingSize);
        if (!isFull && (!hasData || d->dataSize <= MaxDataSize))
            break;
        if (!isFull && !d->offers.find(*oldest).fetching.hasExpired()) {
            ++oldest;
            continue;
        }
        const ResourceOffers::Offer old = d->offers.take(*oldest);
        d->dataSize -= old.resource.data.size();
        if (d->ticketOf.value(old.asked) == *oldest)
            d->ticketOf.remove(old.asked);
        oldest = tickets.erase(oldest);
    }
    return url;
}

QUrl ResourceServer::reachable(const QUrl& url)
{
    QUrl server = url;
    server.setHost("127.0.0.1");
    server.setPort(thePort);
    return server;
}

bool ResourceServer::has(const QUrl& url) const
{
    if (!d->originAt.contains(originOf(url)))
        return false;
    const QUrl asked = d->offers.find(ticketOf(url)).asked;
    return !asked.isEmpty() && asked == askedFor(url).adjusted(QUrl::RemoveFragment);
}

bool ResourceServer::find(const QUrl& url, Resource& resource) const
{
    const bool isThere = has(url);
    if (isThere)
        resource = d->offers.find(ticketOf(url)).resource;
    return isThere;
}

QUrl ResourceServer::askedFor(const QUrl& url) const
{
    const auto origin = d->originAt.constFind(originOf(url));
    if (origin == d->originAt.constEnd())
        return url;
    QString path = url.path(QUrl::FullyEncoded);
    const QString ticket = path.section('/', 1, 1);
    // Links to absolute paths have no ticket.
    const bool hasTicket =
        ticket.size() == TicketLength && std::all_of(ticket.begin(), ticket.end(), [](QChar c) {
            return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f');
        });
    if (hasTicket)
        path.remove(0, 1 + TicketLength);
    QUrl asked = url;
    asked.setScheme(origin->scheme());
    asked.setHost(origin->host());
    asked.setPort(origin->port());
    asked.setPath(path, QUrl::TolerantMode);
    return asked;
}

} // namespace webengine
