#include "web/bridge/dispatch/PageNetworks.h"

#include "platform/PerApplication.h"
#include "web/bridge/dispatch/PageCookieJar.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageRequestQueue.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QThreadPool>

#include <algorithm>

namespace corvane {

namespace {

// Ends the threads of network access managers, which it owns. That can take seconds, because a server can
// keep such a thread busy.
class NetworkEnds : public QThreadPool
{
public:
    explicit NetworkEnds(QObject* parent)
        : QThreadPool(parent)
    {
        constexpr int MostThreads = 250;
        setMaxThreadCount(MostThreads);
        // Qt's network module needs the application object.
        qAddPostRoutine([] {
            auto* const ends = perApplication<NetworkEnds>();
            ends->waitForDone();
            qDeleteAll(ends->findChildren<QNetworkAccessManager*>());
        });
    }
};

// Deletes the manager, which has no replies.
void end(QNetworkAccessManager* manager)
{
    NetworkEnds* const ends = perApplication<NetworkEnds>();
    if (!ends) {
        delete manager;
        return;
    }
    manager->setParent(ends);
    // The GUI thread deletes the manager, because it may still be handling one of its events.
    ends->start([manager] {
        manager->clearConnectionCache();
        manager->deleteLater();
    });
}

// Ends the requests, whose senders delete the replies, and then deletes the manager.
void endRequests(QNetworkAccessManager* manager)
{
    // Several replies can be deleted before the first of these calls. The manager has a parent after it.
    const auto endIfUnused = [manager] {
        if (!manager->parent() && !manager->findChild<QNetworkReply*>())
            end(manager);
    };
    for (QNetworkReply* const reply : manager->findChildren<QNetworkReply*>()) {
        QMetaObject::invokeMethod(reply, &QNetworkReply::abort, Qt::QueuedConnection);
        QObject::connect(reply, &QObject::destroyed, manager, endIfUnused, Qt::QueuedConnection);
    }
    endIfUnused();
}

} // namespace

PageNetworks::PageNetworks() = default;

PageNetworks::~PageNetworks()
{
    for (Network& network : m_networks) {
        qDeleteAll(network.manager->findChildren<QNetworkReply*>());
        end(network.manager.release());
    }
}

QNetworkAccessManager& PageNetworks::of(const QString& site)
{
    return *find(site).manager;
}

PageRequestQueue& PageNetworks::requestsOf(const QString& site)
{
    std::unique_ptr<PageRequestQueue>& requests = find(site).requests;
    if (!requests)
        requests = std::make_unique<PageRequestQueue>();
    return *requests;
}

void PageNetworks::dropRequests()
{
    for (Network& network : m_networks)
        network.requests = nullptr;
}

PageNetworks::Network& PageNetworks::find(const QString& site)
{
    const auto known = std::find_if(m_networks.begin(), m_networks.end(),
                                    [&site](const Network& network) { return network.site == site; });
    if (known != m_networks.end()) {
        std::rotate(m_networks.begin(), known, known + 1);
    } else {
        m_networks.push_front({site, std::make_unique<QNetworkAccessManager>(), nullptr});
        m_networks.front().manager->setCookieJar(new PageCookieJar);
    }
    if (m_networks.size() > limits::MostNetworks) {
        endRequests(m_networks.back().manager.release());
        m_networks.pop_back();
    }
    return m_networks.front();
}

} // namespace corvane
