#include "platform/download/DownloadThread.h"

#include "platform/download/Transfer.h"

#include <QCoreApplication>
#include <QMutex>
#include <QThread>

namespace {

QMutex mutex;
QThread* background = nullptr;
DownloadThread* objectThere = nullptr;

void endThread()
{
    const QMutexLocker lock(&mutex);
    background->quit();
    background->wait();
    delete background;
    background = nullptr;
}

} // namespace

bool DownloadThread::isAvailable()
{
    return QCoreApplication::instance() && !QCoreApplication::closingDown();
}

void DownloadThread::start(Transfer* transfer)
{
    const QMutexLocker lock(&mutex);
    if (!background) {
        background = new QThread;
        background->setObjectName("downloads");
        objectThere = new DownloadThread;
        objectThere->moveToThread(background);
        connect(background, &QThread::finished, objectThere, &QObject::deleteLater);
        background->start();
        qAddPostRoutine(endThread);
    }
    transfer->moveToThread(background);
    QMetaObject::invokeMethod(transfer, [transfer, there = objectThere] { transfer->start(*there); });
}

QNetworkAccessManager& DownloadThread::network(bool isCertificateVerified)
{
    std::unique_ptr<QNetworkAccessManager>& network = m_networks[isCertificateVerified];
    if (!network)
        network = std::make_unique<QNetworkAccessManager>();
    return *network;
}

#include "moc_DownloadThread.cpp"
