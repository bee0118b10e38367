/*
 * Serves stored resources over HTTP to one client, driven by the signals of its socket. Received
 * bytes gather until a request head is complete; its ticket then selects an offer, whose file or
 * data becomes the body. The body goes out in blocks as the client takes them, and the next
 * request waits until it is finished, so responses keep the order of their requests. The offers
 * are shared with other threads under a mutex and handed out as copies, so a response continues
 * even if its offer is replaced or removed meanwhile.
 */
#include "ResourceConnection.h"

#include <QBuffer>
#include <QFile>
#include <QMimeDatabase>
#include <QTcpSocket>

namespace webengine {

namespace {

constexpr int MaxHeadSize = 64 * 1024;
// Both the largest block read from a body and the amount of unsent data at which writing pauses. A
// block is added only below this limit, so less than 512 KiB wait in the socket after it.
constexpr qint64 BlockSize = 256 * 1024;

// The first match wins, and trimming also removes the '\r' that splitting at '\n' leaves. A header
// that is absent gives an empty value, which readRange() takes as a request for everything.
QByteArray headerOf(const QByteArray& head, const QByteArray& name)
{
    for (const QByteArray& line : head.split('\n')) {
        const int colon = line.indexOf(':');
        if (colon > 0 && line.left(colon).trimmed().compare(name, Qt::CaseInsensitive) == 0)
            return line.mid(colon + 1).trimmed();
    }
    return {};
}

// `isPart` selects status 206 instead of 200, and `isValid` is false if the requested part has no
// bytes in the content.
struct Range
{
    qint64 first = 0;
    qint64 size = 0;
    bool isPart = false;
    bool isValid = true;
};

// Returns the range in a header such as "bytes=2-5", "bytes=2-" or "bytes=-5". Any other header means the
// whole content.
Range readRange(const QByteArray& text, qint64 size)
{
    const Range whole = {0, size, false, true};
    const int dash = text.indexOf('-');
    if (!text.startsWith("bytes=") || text.contains(',') || dash < 0)
        return whole;
    const QByteArray first = text.mid(6, dash - 6);
    const QByteArray last = text.mid(dash + 1);
    bool isFirst = false;
    bool isLast = false;
    const qint64 start = first.toLongLong(&isFirst);
    const qint64 end = last.toLongLong(&isLast);
    // One number may be absent, but not both, and text that isn't a number makes the header count
    // as unknown: "bytes=-" and "bytes=a-5" both give the whole content.
    if ((!isFirst && !isLast) || (!isFirst && !first.isEmpty()) || (!isLast && !last.isEmpty()))
        return whole;
    Range range;
    range.isPart = true;
    range.first = isFirst ? start : qMax<qint64>(0, size - end);
    // The end in the header is inclusive, hence the 1. With 10 bytes, "bytes=2-5" gives first 2
    // and size 4, "bytes=2-100" is cut to size 8, and "bytes=-5" gives first 5 and size 5. A start
    // of 10 leaves size 0, which is invalid.
    range.size = (isFirst && isLast ? qMin(end + 1, size) : size) - range.first;
    range.isValid = range.first >= 0 && range.size > 0;
    return range;
}

} // namespace

QByteArray mimeTypeOf(const Resource& resource, const QUrl& asked)
{
    if (!resource.mimeType.isEmpty())
        return resource.mimeType;
    const QString name = resource.file.isEmpty() ? asked.fileName() : resource.file;
    const QMimeDatabase types;
    const QString type = resource.file.isEmpty()
                             ? types.mimeTypeForFileNameAndData(name, resource.data).name()
                             : types.mimeTypeForFile(name).name();
    // The suite's text resources are in UTF-8.
    return type.toLatin1() +
           (type.startsWith("text/") || type.endsWith("javascript") ? "; charset=utf-8" : "");
}

std::unique_ptr<QIODevice> contentOf(const Resource& resource)
{
    std::unique_ptr<QIODevice> content;
    if (resource.file.isEmpty()) {
        auto buffer = std::make_unique<QBuffer>();
        buffer->setData(resource.data);
        content = std::move(buffer);
    } else {
        content = std::make_unique<QFile>(resource.file);
    }
    // A file that can't be opened gives null just like a missing resource, so answer() sends 404
    // for both.
    return !resource.isMissing && content->open(QIODevice::ReadOnly) ? std::move(content) : nullptr;
}

void ResourceOffers::set(const QByteArray& ticket, const Offer& offer)
{
    const std::lock_guard<std::mutex> lock(m_mutex);
    m_offers[ticket] = offer;
}

ResourceOffers::Offer ResourceOffers::find(const QByteArray& ticket) const
{
    const std::lock_guard<std::mutex> lock(m_mutex);
    return m_offers.value(ticket);
}

ResourceOffers::Offer ResourceOffers::take(const QByteArray& ticket)
{
    const std::lock_guard<std::mutex> lock(m_mutex);
    return m_offers.take(ticket);
}

// A default QDeadlineTimer has already expired, so from now on the server may drop the offer when
// its data takes too much space. An unknown ticket is ignored, because the offer can be gone by
// now.
void ResourceOffers::noteFetch(const QByteArray& ticket)
{
    const std::lock_guard<std::mutex> lock(m_mutex);
    const auto offer = m_offers.find(ticket);
    if (offer != m_offers.end())
        offer->fetching = QDeadlineTimer();
}

ResourceConnection::ResourceConnection(QTcpSocket* socket, ResourceOffers& offers)
    : QObject(socket)
    , m_socket(socket)
    , m_offers(offers)
{
    // Limits the unread data; the rest stays with the client.
    socket->setReadBufferSize(MaxHeadSize);
    connect(socket, &QTcpSocket::readyRead, this, &ResourceConnection::readRequests);
    connect(socket, &QTcpSocket::bytesWritten, this, &ResourceConnection::sendMore);
    // This object is a child of the socket and is deleted with it. The deletion is deferred
    // because abort() can emit the signal while a method of this object is still running.
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
}

ResourceConnection::~ResourceConnection() = default;

// Returns whether the client reads its data. Otherwise, responses would fill the memory.
bool ResourceConnection::isClientReading() const
{
    return m_socket->state() == QTcpSocket::ConnectedState && m_socket->bytesToWrite() < BlockSize;
}

void ResourceConnection::readRequests()
{
    // Stops while a body is being sent or the client is slow; sendMore() resumes it. One pass can
    // answer several requests that arrived together.
    while (!m_body && isClientReading()) {
        m_received += m_socket->readAll();
        const int end = m_received.indexOf("\r\n\r\n");
        if (end < 0) {
            if (m_received.size() > MaxHeadSize)
                m_socket->abort();
            return;
        }
        const QByteArray head = m_received.left(end);
        m_received.remove(0, end + 4);
        answer(head);
    }
}

void ResourceConnection::answer(const QByteArray& head)
{
    const QList<QByteArray> request = head.left(head.indexOf('\r')).split(' ');
    const bool isHead = request[0] == "HEAD";
    if (request.size() != 3 || (!isHead && request[0] != "GET")) {
        refuse("405 Method Not Allowed");
        return;
    }
    // The path is "/ticket/path", so splitting at '/' gives an empty part first and the ticket
    // second.
    const QByteArray ticket = request[1].split('/').value(1);
    const ResourceOffers::Offer offer = m_offers.find(ticket);
    const QUrl target = QUrl::fromEncoded(request[1]);
    // The ticket alone isn't enough: the rest of the path must match the address for which the
    // resource was offered.
    if (offer.asked.isEmpty() || !target.path().endsWith(offer.asked.path())) {
        refuse("404 Not Found");
        return;
    }
    const Resource& resource = offer.resource;
    std::unique_ptr<QIODevice> body = contentOf(resource);
    if (!body) {
        refuse("404 Not Found");
        return;
    }
    const Range range = readRange(headerOf(head, "Range"), body->size());
    if (!range.isValid) {
        refuse("416 Range Not Satisfiable");
        return;
    }

    QByteArray reply = range.isPart ? "HTTP/1.1 206 Partial Content\r\n" : "HTTP/1.1 200 OK\r\n";
    for (const auto& header : resource.headers)
        reply += header.first + ": " + header.second + "\r\n";
    if (range.isPart) {
        // For first 2 and size 4 of 10 bytes, this is "bytes 2-5/10".
        reply += "Content-Range: bytes " + QByteArray::number(range.first) + '-' +
                 QByteArray::number(range.first + range.size - 1) + '/' + QByteArray::number(body->size()) +
                 "\r\n";
    }
    reply += "Content-Type: " + mimeTypeOf(resource, offer.asked) + "\r\n";
    reply += "Content-Length: " + QByteArray::number(range.size) + "\r\n\r\n";
    m_socket->write(reply);
    // A HEAD response has the same headers but no body. Empty content must also end here, since
    // sendMore() would take the empty read for a shortened file and abort.
    if (isHead || range.size == 0)
        return;
    m_offers.noteFetch(ticket);
    body->seek(range.first);
    m_body = std::move(body);
    m_left = range.size;
    sendMore();
}

void ResourceConnection::refuse(const QByteArray& status)
{
    m_socket->write("HTTP/1.1 " + status + "\r\nContent-Length: 0\r\n\r\n");
}

void ResourceConnection::sendMore()
{
    while (m_body && isClientReading()) {
        const QByteArray block = m_body->read(qMin(m_left, BlockSize));
        if (block.isEmpty()) {
            // The file has become shorter. The connection is closed, so that the client doesn't take the next
            // response for the rest.
            m_body = nullptr;
            m_socket->abort();
            return;
        }
        m_socket->write(block);
        m_left -= block.size();
        if (m_left == 0)
            m_body = nullptr;
    }
    // Requests may already be in the buffer, for which readyRead needn't come again. The call is
    // queued because answer() runs sendMore() inside the loop of readRequests(), which would
    // otherwise be entered again.
    if (!m_body)
        QMetaObject::invokeMethod(this, &ResourceConnection::readRequests, Qt::QueuedConnection);
}

} // namespace webengine
