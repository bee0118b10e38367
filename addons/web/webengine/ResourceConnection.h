#pragma once

#include "Resource.h"

#include <QDateTime>
#include <QHash>
#include <QObject>

#include <memory>
#include <mutex>

class QIODevice;
class QTcpSocket;

namespace webengine {

// For the answer to that address.
QByteArray mimeTypeOf(const Resource& resource, const QUrl& asked);
// Ready to be read; null when there is nothing.
std::unique_ptr<QIODevice> contentOf(const Resource& resource);

// What the server has under its tickets. The program fills it while connections read.
class ResourceOffers
{
public:
    struct Offer
    {
        QUrl asked;
        Resource resource;
        QDateTime changed; // of the file
    };

    void set(const QByteArray& ticket, const Offer& offer);
    // Empty when there is none.
    Offer find(const QByteArray& ticket) const;
    Offer take(const QByteArray& ticket);

private:
    mutable std::mutex m_mutex;
    QHash<QByteArray, Offer> m_offers;
};

// Answers one request after the other until the client hangs up.
class ResourceConnection : public QObject
{
public:
    ResourceConnection(QTcpSocket* socket, const ResourceOffers& offers);
    ~ResourceConnection() override;

private:
    void readRequests();
    bool isClientReading() const;
    void answer(const QByteArray& head);
    void refuse(const QByteArray& status);
    void sendMore();

    QTcpSocket* const m_socket;
    const ResourceOffers& m_offers;
    QByteArray m_received;
    std::unique_ptr<QIODevice> m_body;
    // Of the body, still to be sent.
    qint64 m_left = 0;
};

} // namespace webengine
