#include "web/bridge/dispatch/PageNetworks.h"

#include "web/bridge/dispatch/PageCookieJar.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageRequestQueue.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>

#include <algorithm>

namespace corvane {

PageNetworks::PageNetworks() = default;
PageNetworks::~PageNetworks() = default;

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
        QNetworkAccessManager* const oldest = m_networks.back().manager.release();
        // The senders of running requests expect an end.
        for (QNetworkReply* const reply : oldest->findChildren<QNetworkReply*>())
            QMetaObject::invokeMethod(reply, &QNetworkReply::abort, Qt::QueuedConnection);
        oldest->deleteLater();
        m_networks.pop_back();
    }
    return m_networks.front();
}

} // namespace corvane
