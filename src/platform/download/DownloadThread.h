#pragma once

#include <QNetworkAccessManager>
#include <QObject>

#include <functional>
#include <memory>
#include <vector>

class Transfer;

// The background thread on which all transfers of the process run, and their connections. It starts with the
// first transfer and ends with the application object.
class DownloadThread : public QObject
{
    Q_OBJECT

public:
    // False before and after the application object.
    static bool isAvailable();
    // Takes a transfer or an exchange to the thread and starts it there. It hears when the thread ends before
    // it, also when it hasn't begun.
    template<typename Work>
    static void start(Work* work)
    {
        start(
            work, [work](DownloadThread& there) { work->start(there); }, [work] { work->giveUp(); });
    }

    // Deletes an exchange on the thread, or at once when that has ended. Never called on the thread itself.
    static void remove(QObject* exchange);

    // A server takes so many connections at once. The transfer calls for its turn and is started when it has
    // it; it gives its place up with leave(). Like everything below, only for the thread.
    void enter(Transfer* transfer, const QString& server, bool isUrgent);
    void leave(Transfer* transfer);

    // Connections to servers that weren't checked never serve who wants a check.
    QNetworkAccessManager& network(bool isCertificateVerified);
    // The same for short requests: they don't wait for files.
    QNetworkAccessManager& requestNetwork(bool isCertificateVerified);

private:
    DownloadThread() = default;
    static void start(QObject* work, const std::function<void(DownloadThread&)>& begin,
                      const std::function<void()>& giveUp);
    void startNext(const QString& server);

    struct Place
    {
        Transfer* transfer;
        QString server;
        bool isUrgent;
    };

    std::vector<Place> m_active;
    std::vector<Place> m_waiting; // the urgent ones first
    std::unique_ptr<QNetworkAccessManager> m_networks[2];
    std::unique_ptr<QNetworkAccessManager> m_requestNetworks[2];
};
