#pragma once

#include <QHash>
#include <QTcpServer>
#include <QTimer>

namespace webengine {

class ResourceOffers;

// Waits for the pages of this program and turns everybody else away: every program of every user of this
// machine can connect. When many of them come, the system itself drops what they send, before it takes a
// place in the queue; a new connection of a page then takes a second.
class ResourceListener : public QTcpServer
{
public:
    ResourceListener(const ResourceOffers& offers, QObject* parent);

protected:
    void incomingConnection(qintptr descriptor) override;

private:
    void countStranger();
    void admitOwnOnly();

    const ResourceOffers& m_offers;
    int m_strangerCount = 0;
    QTimer m_counting;
    QTimer m_admitting;
    QTimer m_flood;
};

} // namespace webengine
