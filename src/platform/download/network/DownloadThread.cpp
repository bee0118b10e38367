#include "platform/download/network/DownloadThread.h"

#include "platform/download/HttpRules.h"

#include <QCoreApplication>
#include <QMutex>
#include <QNetworkInterface>
#include <QPointer>
#include <QThread>

#include <private/qnetworkconfigmanager_p.h>

#include <algorithm>
#include <atomic>
#include <utility>

namespace {

constexpr int ConnectionsToAServer = 6;     // like Qt
constexpr int MillisecondsToEnd = 5000;     // like Qt
constexpr int MillisecondsToFinish = 30000; // a large file on a slow disk

QMutex mutex;
DownloadThread* threads[2] = {}; // without and with files
std::atomic<bool> isNetworkUsed{false};
// Never destroyed, because a static application object is deleted after the static objects of this library.
auto& endingApplication = *new QPointer<QObject>; // whose requests have been ended
auto& untilNextTurn = *new QPointer<QObject>;     // of the event loop after the first use of the network

void endThreads(bool isExiting)
{
    const QMutexLocker lock(&mutex);
    endingApplication = QCoreApplication::instance();
    for (DownloadThread*& there : threads) {
        if (!there)
            continue;
        QThread* const thread = std::exchange(there, nullptr)->thread();
        thread->quit();
        // A thread that waits for a drive which has stopped answering is never deleted.
        if (thread->wait(MillisecondsToFinish))
            delete thread;
    }
    if (!isNetworkUsed.exchange(false))
        return;
    // Qt's own thread for the state of the network ends with the application object, which exit() doesn't
    // delete.
    if (isExiting) {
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

std::shared_ptr<QNetworkAccessManager> createNetwork()
{
    auto network = std::make_shared<QNetworkAccessManager>();
    // Otherwise Qt requests the rest of pending responses when the computer changes its network, and appends
    // whatever it receives.
    QT_WARNING_PUSH
    QT_WARNING_DISABLE_DEPRECATED
    network->setConfiguration(QNetworkConfiguration());
    QT_WARNING_POP
    if (!isNetworkUsed.exchange(true)) {
        auto* const object = new QObject;
        untilNextTurn = object;
        object->moveToThread(QCoreApplication::instance()->thread());
        object->deleteLater();
    }
    return network;
}

} // namespace

void DownloadThread::start(QObject* work, bool isWithFile, const std::function<void(DownloadThread&)>& begin,
                           const std::function<void()>& giveUp)
{
    const QMutexLocker lock(&mutex);
    const auto canStart = [] { return http::canSend() && !endingApplication; };
    DownloadThread*& there = threads[isWithFile];
    // Called before the last check, because the application object can be deleted at the same time.
    if (!there && canStart())
        qAddPostRoutine([] { endThreads(false); });
    // The program can end while this library is loaded for the first request, or between redirections. Then
    // the work ends on a thread of its own, because its owner expects signals from another thread.
    if (!canStart()) {
        const std::unique_ptr<QThread> thread(QThread::create(giveUp));
        work->moveToThread(thread.get());
        thread->start();
        thread->wait();
        return;
    }
    if (!there) {
        auto* const thread = new QThread;
        thread->setObjectName("downloads");
        there = new DownloadThread;
        there->moveToThread(thread);
        connect(thread, &QThread::finished, there, &QObject::deleteLater);
        thread->start();
    }
    work->moveToThread(there->thread());
    connect(there, &QObject::destroyed, work, giveUp);
    QMetaObject::invokeMethod(work, [begin, there] { begin(*there); });
}

void DownloadThread::endAtExit()
{
    endThreads(true);
}

void DownloadThread::remove(QObject* work)
{
    // A thread that is just ending would miss the call. After its end, the object has no thread.
    const QMutexLocker lock(&mutex);
    if (work->thread())
        work->deleteLater();
    else
        delete work;
}

void DownloadThread::enter(QObject* work, const QString& server, bool isUrgent,
                           const std::function<void()>& start)
{
    const auto isNext = [isUrgent](const Place& place) { return isUrgent && !place.isUrgent; };
    m_waiting.insert(std::find_if(m_waiting.begin(), m_waiting.end(), isNext),
                     {work, server, isUrgent, start});
    startNext(server);
}

void DownloadThread::leave(QObject* work)
{
    const auto isIt = [work](const Place& place) { return place.work == work; };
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
    // Called later, because other work may be ending now. This object may be deleted before it starts.
    QMetaObject::invokeMethod(next->work, next->start, Qt::QueuedConnection);
    m_waiting.erase(next);
}

std::shared_ptr<QNetworkAccessManager> DownloadThread::network(Purpose purpose, bool isCertificateVerified)
{
    if (purpose == ForStream)
        return createNetwork();
    // If the computer has moved to another network, connections of the earlier one are dead.
    const QList<QHostAddress> addresses = QNetworkInterface::allAddresses();
    if (addresses != std::exchange(m_addresses, addresses))
        m_networks = {};
    auto& network = m_networks[purpose][isCertificateVerified];
    if (!network)
        network = createNetwork();
    return network;
}

#include "moc_DownloadThread.cpp"
