#pragma once

#include <QNetworkAccessManager>
#include <QObject>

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
    // Takes the transfer to the thread and starts it there.
    static void start(Transfer* transfer);

    // A server takes so many connections at once. The transfer calls for its turn and is started when it has
    // it; it gives its place up with leave(). Like everything below, only for the thread.
    void enter(Transfer* transfer, const QString& server, bool isUrgent);
    void leave(Transfer* transfer);

    // Connections to servers that weren't checked never serve who wants a check.
    QNetworkAccessManager& network(bool isCertificateVerified);

private:
    DownloadThread() = default;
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
};
