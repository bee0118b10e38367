#include "ResourceServer.h"

#include "ResourceConnection.h"
#include "ResourceListener.h"

#include "platform/krt/settings.h"

#include <QCoreApplication>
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
// Each origin has a socket, and a page of another site can name any number of ports.
constexpr int MaxOriginCount = 250;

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

// Returns the text from which the address of the origin's server is computed. Programs that serve the same
// origin need different addresses, and each must always have its own, because pages store data there. The
// first one has the address that earlier versions used.
QByteArray placeOf(const QUrl& origin)
{
    const QString program = QFileInfo(QCoreApplication::applicationFilePath()).fileName();
    const QByteArray text = origin.toEncoded();
    const QString key = "kcef/firstServers/" + QString::fromLatin1(text.toPercentEncoding());
    krt::KPluginsSettings settings;
    const QString first = settings.value(key).toString();
    if (first.isEmpty())
        settings.setValue(key, program);
    return first.isEmpty() || first == program ? text : text + ' ' + program.toUtf8();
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
    std::deque<QByteArray> tickets;
    QMap<QUrl, QByteArray> ticketOf;
    QMap<QUrl, QUrl> serverOf;
    QMap<QUrl, QUrl> originAt;

    QUrl listen(const QUrl& origin);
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

QUrl ResourceServer::Private::listen(const QUrl& origin)
{
    if (!thread.isRunning()) {
        thread.setObjectName("web resources");
        worker.moveToThread(&thread);
        thread.start();
    }
    const QByteArray sum = QCryptographicHash::hash(placeOf(origin), QCryptographicHash::Sha256);
    const auto byte = [&](int i) { return quint32(uchar(sum[i])); };
    const QHostAddress address(127u << 24 | byte(0) << 16 | byte(1) << 8 | (1 + byte(2) % 254));
    const quint16 firstPort = quint16(49152 + (byte(3) << 8 | byte(4)) % 16000);
    quint16 port = 0;
    QMetaObject::invokeMethod(
        &worker,
        [&] {
            auto server = new ResourceListener(offers, &worker);
            // Another process of this program can use the usual port.
            for (quint16 i = 0; i < 100 && !server->isListening(); ++i)
                server->listen(address, firstPort + i);
            port = server->serverPort();
        },
        Qt::BlockingQueuedConnection);
    QUrl url;
    url.setScheme("http");
    url.setHost(address.toString());
    url.setPort(port);
    return url;
}

QUrl ResourceServer::offer(const QUrl& asked, const Resource& resource, bool isForStranger)
{
    const QUrl origin = originOf(asked);
    if (!d->serverOf.contains(origin)) {
        if (isForStranger && d->serverOf.size() >= MaxOriginCount)
            return {};
        const QUrl server = d->listen(origin);
        d->serverOf[origin] = server;
        d->originAt[server] = origin;
    }
    const QUrl key = asked.adjusted(QUrl::RemoveFragment);
    const QDateTime changed = resource.file.isEmpty() ? QDateTime() : QFileInfo(resource.file).lastModified();
    QByteArray& ticket = d->ticketOf[key];
    // A page keeps its copy of a resource, so a changed resource needs another address.
    const ResourceOffers::Offer last = d->offers.find(ticket);
    if (ticket.isEmpty() || last.changed != changed || last.resource.data != resource.data) {
        ticket = QUuid::createUuid().toString(QUuid::Id128).toLatin1();
        d->tickets.push_back(ticket);
    }
    d->offers.set(ticket, {key, resource, changed});

    QUrl url = asked;
    const QUrl& server = d->serverOf[origin];
    url.setScheme(server.scheme());
    url.setHost(server.host());
    url.setPort(server.port());
    url.setPath('/' + QString::fromLatin1(ticket) + asked.path(QUrl::FullyEncoded), QUrl::TolerantMode);

    if (d->tickets.size() > MaxOfferCount) {
        const QByteArray oldest = d->tickets.front();
        d->tickets.pop_front();
        const QUrl oldUrl = d->offers.take(oldest).asked;
        if (d->ticketOf.value(oldUrl) == oldest)
            d->ticketOf.remove(oldUrl);
    }
    return url;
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
