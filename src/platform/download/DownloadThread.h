#pragma once

#include <QNetworkAccessManager>
#include <QObject>

#include <memory>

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

    // Only on the thread. Connections to servers that weren't checked never serve who wants a check.
    QNetworkAccessManager& network(bool isCertificateVerified);

private:
    DownloadThread() = default;

    std::unique_ptr<QNetworkAccessManager> m_networks[2];
};
