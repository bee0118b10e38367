#pragma once

#include <QNetworkAccessManager>
#include <QObject>

#include <functional>
#include <memory>
#include <vector>

class NetworkTransfer;

// The background thread that runs all transfers of the process and their connections. It is started by the
// first transfer and ends with the application object.
class DownloadThread : public QObject
{
    Q_OBJECT

public:
    // Moves a transfer or exchange to the thread and calls its begin() there. If the thread ends first, calls
    // the object's giveUp(), even if the work hasn't begun.
    template<typename Work>
    static void start(Work* work)
    {
        start(
            work, [work](DownloadThread& there) { work->begin(there); }, [work] { work->giveUp(); });
    }

    // Ends all transfers and exchanges when the process exits without deleting the application object.
    static void endAtExit();

    // Deletes an exchange on the thread, or immediately if the thread has ended. Don't call on the thread
    // itself.
    static void remove(QObject* exchange);

    // Queues a transfer, because each server gets a limited number of connections at a time. Calls the
    // transfer when it can start. Call leave() when it ends. This function and those below must be called on
    // the thread.
    void enter(NetworkTransfer* transfer, const QString& server, bool isUrgent);
    void leave(NetworkTransfer* transfer);

    // Returns the network access for transfers. Connections to unverified servers are never used for requests
    // that need a verified one.
    QNetworkAccessManager& network(bool isCertificateVerified);
    // Returns the network access for short requests, which don't wait for files. Otherwise like network().
    QNetworkAccessManager& requestNetwork(bool isCertificateVerified);

private:
    DownloadThread() = default;
    static void start(QObject* work, const std::function<void(DownloadThread&)>& begin,
                      const std::function<void()>& giveUp);
    void startNext(const QString& server);

    struct Place
    {
        NetworkTransfer* transfer;
        QString server;
        bool isUrgent;
    };

    std::vector<Place> m_active;
    std::vector<Place> m_waiting; // urgent ones first
    std::unique_ptr<QNetworkAccessManager> m_networks[2];
    std::unique_ptr<QNetworkAccessManager> m_requestNetworks[2];
};
