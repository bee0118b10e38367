#pragma once

#include "Resource.h"

#include <QDateTime>
#include <QDeadlineTimer>
#include <QHash>
#include <QObject>

#include <memory>
#include <mutex>

class QIODevice;
class QTcpSocket;

namespace webengine {

// Returns the resource's MIME type for a request to the address `asked`.
QByteArray mimeTypeOf(const Resource& resource, const QUrl& asked);
// Returns the resource's content, open for reading, or null if there is none.
std::unique_ptr<QIODevice> contentOf(const Resource& resource);

// The resources that the server offers, keyed by ticket. Thread-safe.
class ResourceOffers
{
public:
    struct Offer
    {
        QUrl asked;
        Resource resource;
        QDateTime changed; // the file's modification time
        QDeadlineTimer fetching; // runs until a page has fetched the resource, or hasn't for too long
    };

    void set(const QByteArray& ticket, const Offer& offer);
    // Returns the offer of the ticket, or an empty one if the ticket is unknown.
    Offer find(const QByteArray& ticket) const;
    Offer take(const QByteArray& ticket);
    // Call when a page fetches the resource.
    void noteFetch(const QByteArray& ticket);

private:
    mutable std::mutex m_mutex;
    QHash<QByteArray, Offer> m_offers;
};

// Handles the requests of one client until the client disconnects.
class ResourceConnection : public QObject
{
public:
    ResourceConnection(QTcpSocket* socket, ResourceOffers& offers);
    ~ResourceConnection() override;

private:
    void readRequests();
    bool isClientReading() const;
    void answer(const QByteArray& head);
    void refuse(const QByteArray& status);
    void sendMore();

    QTcpSocket* const m_socket;
    ResourceOffers& m_offers;
    QByteArray m_received;
    std::unique_ptr<QIODevice> m_body;
    // The number of bytes of the body that are still to be sent.
    qint64 m_left = 0;
};

} // namespace webengine
