#pragma once

#include <QString>

#include <deque>
#include <memory>

class QNetworkAccessManager;

namespace corvane {

class PageRequestQueue;

// The network access managers with which the program sends the requests of a view's pages. Each site has one
// of its own, so that other sites' pages don't get its cookies.
class PageNetworks
{
public:
    PageNetworks();
    ~PageNetworks();

    // Returns the site's manager. Only the managers that were used last exist, because a page can go on to
    // the next site without end, and each manager has a thread.
    QNetworkAccessManager& of(const QString& site);
    // Returns the queue of the site's requests. It is deleted together with the site's manager, so its
    // requests must use that one.
    PageRequestQueue& requestsOf(const QString& site);
    // Deletes the queues of all sites.
    void dropRequests();

private:
    struct Network
    {
        QString site;
        std::unique_ptr<QNetworkAccessManager> manager;
        std::unique_ptr<PageRequestQueue> requests;
    };
    Network& find(const QString& site);

    std::deque<Network> m_networks; // the one that was used last is in front
};

} // namespace corvane
