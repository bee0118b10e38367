#pragma once

#include <QHostAddress>
#include <QNetworkAccessManager>
#include <QObject>

#include <array>
#include <functional>
#include <memory>
#include <vector>

// One of the two background threads that run all requests and transfers of the process. Transfers with a file
// have a thread of their own, because the file's drive can stop answering. A thread is started by its first
// work and ends with the application object.
class DownloadThread : public QObject
{
    Q_OBJECT

public:
    enum Purpose {
        ForTransfers,
        ForRequests, // short requests, which don't wait for transfers
        ForStream,   // one response that can take minutes, while others need the server's few connections
    };

    // Moves a transfer or exchange to its thread and calls its begin() there. If the thread ends first, calls
    // the object's giveUp(), even if the work hasn't begun.
    template<typename Work>
    static void start(Work* work, bool isWithFile)
    {
        start(
            work, isWithFile, [work](DownloadThread& there) { work->begin(there); },
            [work] { work->giveUp(); });
    }

    // Ends all transfers and exchanges when the process exits without deleting the application object.
    static void endAtExit();

    // Deletes a transfer or exchange on its thread, or immediately if the thread has ended. Don't call on the
    // thread itself.
    static void remove(QObject* work);

    // Queues a transfer or exchange, because each server gets a limited number of connections at a time.
    // Calls `start` when it is the object's turn. Call leave() when it ends. Call this function and those
    // below only on the thread.
    void enter(QObject* work, const QString& server, bool isUrgent, const std::function<void()>& start);
    // Lets the next object start. Does nothing if `work` isn't queued.
    void leave(QObject* work);

    // Returns the network access for new requests. Keep it until the reply is no longer needed. Connections
    // to unverified servers are never used for requests that need a verified one.
    std::shared_ptr<QNetworkAccessManager> network(Purpose purpose, bool isCertificateVerified);

private:
    DownloadThread() = default;
    static void start(QObject* work, bool isWithFile, const std::function<void(DownloadThread&)>& begin,
                      const std::function<void()>& giveUp);
    void startNext(const QString& server);

    struct Place
    {
        QObject* work;
        QString server;
        bool isUrgent;
        std::function<void()> start;
    };

    std::vector<Place> m_active;
    std::vector<Place> m_waiting; // urgent ones first
    std::array<std::array<std::shared_ptr<QNetworkAccessManager>, 2>, ForStream> m_networks;
    QList<QHostAddress> m_addresses; // those of the computer when m_networks was filled
};
