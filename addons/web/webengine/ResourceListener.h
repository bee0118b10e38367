#pragma once

#include <QHash>
#include <QTcpServer>
#include <QTimer>

namespace webengine {

class ResourceOffers;

// Accepts connections from the pages of this program and refuses all others, because every program on this
// machine can connect. If there are too many others, the system drops their data before it is queued; a new
// connection of a page then takes a second.
class ResourceListener : public QTcpServer
{
public:
    ResourceListener(ResourceOffers& offers, QObject* parent);

protected:
    void incomingConnection(qintptr descriptor) override;

private:
    void countStranger();
    void admitOwnOnly();

    ResourceOffers& m_offers;
    int m_strangerCount = 0;
    QTimer m_counting;
    QTimer m_admitting;
    QTimer m_flood;
};

} // namespace webengine
