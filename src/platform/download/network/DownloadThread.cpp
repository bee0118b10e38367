#include "platform/download/network/DownloadThread.h"

#include "platform/download/HttpRules.h"
#include "platform/download/network/NetworkTransfer.h"

#include <QCoreApplication>
#include <QMutex>
#include <QPointer>
#include <QThread>

#include <private/qnetworkconfigmanager_p.h>

#include <algorithm>
#include <utility>

namespace {

constexpr int ConnectionsToAServer = 6; // like Qt
constexpr int MillisecondsToEnd = 5000; // like Qt

QMutex mutex;
QThread* background = nullptr;
DownloadThread* objectThere = nullptr;
bool isNetworkUsed = false;
// Never destroyed, because a static application object is deleted after the static objects of this library.
auto& endingApplication = *new QPointer<QObject>; // whose requests have been ended
auto& untilNextTurn = *new QPointer<QObject>;     // of the event loop after the first use of the network

void endThread(bool isExiting)
{
    const QMutexLocker lock(&mutex);
    endingApplication = QCoreApplication::instance();
    if (!background)
        return;
    background->quit();
    background->wait();
    delete background;
    background = nullptr;
    const bool wasNetworkUsed = std::exchange(isNetworkUsed, false);
    // Qt's own thread for the state of the network ends with the application object, which exit() doesn't
    // delete.
    if (isExiting && wasNetworkUsed) {
        if (const QObject* const state = qNetworkConfigurationManagerPrivate()) {
            state->thread()->quit();
            state->thread()->wait(MillisecondsToEnd);
        }
    }
    // That thread uses the application object. Qt plans to end it first only on the next turn of the event
    // loop, which doesn't come if the program ends immediately.
    if (untilNextTurn)
        QNetworkConfigurationManagerPrivate::addPreAndPostRoutine();
}

QNetworkAccessManager& created(std::unique_ptr<QNetworkAccessManager>& network)
{
    if (!network) {
        network = std::make_unique<QNetworkAccessManager>();
        if (!std::exchange(isNetworkUsed, true)) {
            auto* const object = new QObject;
            untilNextTurn = object;
            object->moveToThread(QCoreApplication::instance()->thread());
            object->deleteLater();
        }
    }
    return *network;
}

} // namespace

void DownloadThread::start(QObject* work, const std::function<void(DownloadThread&)>& begin,
                           const std::function<void()>& giveUp)
{
    const QMutexLocker lock(&mutex);
    const auto canStart = [] { return http::canSend() && !endingApplication; };
    // Called before the last check, because the application object can be deleted at the same time.
    if (!background && canStart())
        qAddPostRoutine([] { endThread(false); });
    // The program can end while this library is loaded for the first request, or between redirections. Then
    // the work ends on a thread of its own, because its owner expects signals from another thread.
    if (!canStart()) {
        const std::unique_ptr<QThread> thread(QThread::create(giveUp));
        work->moveToThread(thread.get());
        thread->start();
        thread->wait();
        return;
    }
    if (!background) {
        background = new QThread;
        background->setObjectName("downloads");
        objectThere = new DownloadThread;
        objectThere->moveToThread(background);
        connect(background, &QThread::finished, objectThere, &QObject::deleteLater);
        background->start();
    }
    work->moveToThread(background);
    connect(objectThere, &QObject::destroyed, work, giveUp);
    QMetaObject::invokeMethod(work, [begin, there = objectThere] { begin(*there); });
}

void DownloadThread::endAtExit()
{
    endThread(true);
}

void DownloadThread::remove(QObject* exchange)
{
    // A thread that is just ending would miss the call.
    const QMutexLocker lock(&mutex);
    if (background)
        exchange->deleteLater();
    else
        delete exchange;
}

void DownloadThread::enter(NetworkTransfer* transfer, const QString& server, bool isUrgent)
{
    const auto isNext = [isUrgent](const Place& place) { return isUrgent && !place.isUrgent; };
    m_waiting.insert(std::find_if(m_waiting.begin(), m_waiting.end(), isNext), {transfer, server, isUrgent});
    startNext(server);
}

void DownloadThread::leave(NetworkTransfer* transfer)
{
    const auto isIt = [transfer](const Place& place) { return place.transfer == transfer; };
    m_waiting.erase(std::remove_if(m_waiting.begin(), m_waiting.end(), isIt), m_waiting.end());
    const auto active = std::find_if(m_active.begin(), m_active.end(), isIt);
    if (active == m_active.end())
        return;
    const QString server = active->server;
    m_active.erase(active);
    startNext(server);
}

void DownloadThread::startNext(const QString& server)
{
    const auto isThere = [&server](const Place& place) { return place.server == server; };
    const auto next = std::find_if(m_waiting.begin(), m_waiting.end(), isThere);
    if (next == m_waiting.end() ||
        std::count_if(m_active.begin(), m_active.end(), isThere) >= ConnectionsToAServer)
        return;
    m_active.push_back(*next);
    // Called later, because another transfer may be ending now. This one may be deleted before it starts.
    QMetaObject::invokeMethod(next->transfer, &NetworkTransfer::takeTurn, Qt::QueuedConnection);
    m_waiting.erase(next);
}

QNetworkAccessManager& DownloadThread::network(bool isCertificateVerified)
{
    return created(m_networks[isCertificateVerified]);
}

QNetworkAccessManager& DownloadThread::requestNetwork(bool isCertificateVerified)
{
    return created(m_requestNetworks[isCertificateVerified]);
}

#include "moc_DownloadThread.cpp"
