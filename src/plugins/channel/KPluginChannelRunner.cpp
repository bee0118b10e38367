#include "plugins/channel/KPluginChannelRunner.h"

#include "plugins/channel/CommonFields.h"
#include "plugins/channel/KPluginChannelCleanCache.h"
#include "plugins/channel/KPluginChannelIdsCache.h"
#include "plugins/channel/KPluginChannelRequester.h"
#include "plugins/instance/KPluginLoadLock.h"

#include <QFileSystemWatcher>
#include <QRandomGenerator>

#include <limits>

namespace {

using FlowControlType = KPluginChannelRequester::FlowControlType;

constexpr char MutexName[] = "vek_kplugin";
constexpr int LockWait = 5 * 60 * 1000; // in milliseconds
// The interval in which a new machine's ID is requested.
constexpr int IdentifierInterval = 250; // in milliseconds
constexpr int IdentifierAttempts = 20;

QString textOf(const QDateTime& time)
{
    return time.toString(Qt::ISODate);
}

} // namespace

KPluginChannelRunner::KPluginChannelRunner(const QString& cacheFolder, const ChannelSettingsPointer& settings,
                                           QObject* parent)
    : QObject(parent)
    , m_folder(cacheFolder)
    , m_settings(settings)
    , m_log(settings, "KPluginChannelRunner::")
    , m_reporter(settings)
    , m_dataCache(cacheFolder)
    , m_secondCache(cacheFolder)
    , m_processNotify(new KPluginChannelProcessNotify(this, this))
{
    watchList();
}

KPluginChannelRunner::~KPluginChannelRunner() = default;

// Watches the file with the list. Other programs write it before they send the notification of new data.
void KPluginChannelRunner::watchList()
{
    auto* const watcher = new QFileSystemWatcher({m_folder}, this);
    connect(watcher, &QFileSystemWatcher::directoryChanged, this, &KPluginChannelRunner::onDataChanged);
}

// Emits dispatch() before anybody is notified of new data.
bool KPluginChannelRunner::dispatchSecondCache()
{
    m_listTime = m_secondCache.lastModified();
    KPluginChannelError error;
    KPluginChannelData data;
    m_secondCache.read(data, error);
    if (!data.isEmpty())
        Q_EMIT dispatch(data);
    m_reporter.reportCacheFileIo(error, data.isEmpty());
    return !data.isEmpty();
}

void KPluginChannelRunner::read()
{
    m_log.logInfo(__func__, "synchronise to read");
    const QVariantMap filters = kpluginchannel::commonFields();
    const QVariantMap before =
        KPluginChannelProcessNotify::readFilters(KPluginChannelProcessNotify::DataFilters);
    if (!before.isEmpty() && before != filters) {
        m_log.logInfo(__func__, "fileter info change!");
        return rebuild(filters);
    }
    if (dispatchSecondCache())
        m_log.logInfo(__func__, "read second cache sucessful.");
    else
        rebuild(filters);
}

// Creates the list from the cached responses of the servers. This is enough if the user has changed or a file
// is damaged or missing.
void KPluginChannelRunner::rebuild(const QVariantMap& filters)
{
    const qint64 version = kpluginchannel::findCachedVersions(m_folder).usable;
    KPluginChannelError error;
    const KPluginChannelPublicData published = m_dataCache.load(version, error);
    if (published.data.isEmpty()) {
        m_log.logWarning(__func__, "no usable first cache");
        return;
    }
    m_reporter.reportCacheFileIo(error, false);
    const KPluginChannelIdsCache cache(m_folder);
    QList<qint64> ids = cache.find(version, filters, error).ids;
    if (ids.isEmpty()) {
        const QVariantMap requested =
            KPluginChannelProcessNotify::readFilters(KPluginChannelProcessNotify::RequestFilters);
        ids = cache.find(version, requested, error).ids;
    }
    m_reporter.reportCacheFileIo(error, ids.isEmpty());
    KPluginChannelData data;
    KPluginChannelResolveData::resolveData(published.data, ids, data, error);
    if (data.isEmpty()) {
        m_log.logWarning(__func__, "make second cache failed.");
        return;
    }
    m_log.logInfo(__func__, "make second cache and reload.");
    KPluginLoadLock lock;
    lock.setOnceLock(true);
    if (lock.lock(MutexName) && writeSecondCache(data, version, filters))
        m_processNotify->update([](KPluginChannelNotifyRecord& record) { ++record.dataSerial; });
    Q_EMIT dispatch(data);
}

// Writes the list. Must be called before other programs are notified of the data.
bool KPluginChannelRunner::writeSecondCache(const KPluginChannelData& data, qint64 version,
                                            const QVariantMap& filters)
{
    KPluginChannelError error;
    const bool isWritten = m_secondCache.write(data, version, error);
    m_listTime = m_secondCache.lastModified();
    m_reporter.reportCacheFileIo(error, data.isEmpty());
    if (isWritten)
        KPluginChannelProcessNotify::writeFilters(KPluginChannelProcessNotify::DataFilters, filters);
    return isWritten;
}

void KPluginChannelRunner::start()
{
    if (m_requester)
        return;
    m_log.logInfo(__func__);
    m_lock = new KPluginLoadLock(this);
    connect(m_lock, &KPluginLoadLock::locked, this, &KPluginChannelRunner::runWaiting);
    m_lockTimer = new QTimer(this);
    m_lockTimer->setSingleShot(true);
    connect(m_lockTimer, &QTimer::timeout, this, [this] {
        m_log.logWarning("whenLocked",
                         "another program has held the lock for too long, continuing without it");
        runWaiting();
    });
    m_requester = new KPluginChannelRequester(m_settings, this, this);
    m_requestTimer = new QTimer(this);
    m_requestTimer->setSingleShot(true);
    connect(m_requestTimer, &QTimer::timeout, this, [this] {
        // During a cycle of this program, its end sets the timer again.
        if (!m_isCycleRunning)
            whenLocked([this, due = m_nextRequestTime] { startCycle(due); });
    });
    QTimer::singleShot(m_settings->delayCleanCacheTime(), this, [this] {
        whenLocked([this] { KPluginChannelCleanCache(m_folder, m_settings).cleanCache(); });
    });
    join(KPluginChannelNotifyRecord::read().requestSerial, IdentifierAttempts);
}

// Waits for the machine's ID without blocking, because the program may end meanwhile.
void KPluginChannelRunner::join(qint64 requestSerial, int attempts)
{
    const QVariantMap filters = kpluginchannel::commonFields();
    if (filters["hdid"].toString().isEmpty() && attempts > 0) {
        QTimer::singleShot(IdentifierInterval, this, [=] { join(requestSerial, attempts - 1); });
        return;
    }
    KPluginChannelProcessNotify::writeFilters(KPluginChannelProcessNotify::RequestFilters, filters);
    whenLocked([this, requestSerial] { joinSchedule(requestSerial); });
}

// Runs a task when this program has the lock, which it also holds during a cycle. If another program holds
// the lock for too long, runs the task without it.
void KPluginChannelRunner::whenLocked(const Task& task)
{
    m_waiting.push_back(task);
    if (m_isCycleRunning)
        return;
    if (m_lock->lock(MutexName) || !m_lock->isPossible())
        runWaiting();
    else if (!m_lockTimer->isActive())
        m_lockTimer->start(LockWait);
}

void KPluginChannelRunner::runWaiting()
{
    m_lockTimer->stop();
    while (!m_isCycleRunning && !m_waiting.empty()) {
        const Task task = m_waiting.front();
        m_waiting.pop_front();
        task();
    }
    if (!m_isCycleRunning)
        m_lock->unlock();
}

// Sends a request immediately, unless another program has sent one a moment ago or while this program was
// waiting for the lock.
void KPluginChannelRunner::joinSchedule(qint64 requestSerial)
{
    const KPluginChannelNotifyRecord shared = KPluginChannelNotifyRecord::read();
    const bool isJust =
        shared.lastRequestTime.isValid() &&
        qAbs(shared.lastRequestTime.msecsTo(QDateTime::currentDateTime())) <= m_settings->mergedTime();
    if (shared.nextRequestTime.isValid() && (isJust || shared.requestSerial != requestSerial))
        return onNextRequestTimeChanged(shared.nextRequestTime);
    m_log.logInfo(__func__, "next probe time is " + textOf(QDateTime::currentDateTime()));
    schedule(0);
}

void KPluginChannelRunner::schedule(qint64 secondsFromNow,
                                    const std::function<void(KPluginChannelNotifyRecord& record)>& change)
{
    const bool isStored = m_processNotify->update([&](KPluginChannelNotifyRecord& record) {
        record.setNextRequestTime(secondsFromNow);
        if (change)
            change(record);
    });
    if (isStored)
        return;
    // The shared record can't be changed, for example because the disk is full. Then this program continues
    // with its own schedule.
    m_nextRequestTime = KPluginChannelNotifyRecord::read().nextRequestTime;
    askIn(secondsFromNow * 1000);
}

void KPluginChannelRunner::onNextRequestTimeChanged(const QDateTime& next)
{
    if (!m_requestTimer)
        return;
    m_log.logInfo(__func__, "next time is " + textOf(next));
    m_nextRequestTime = next;
    askIn(QDateTime::currentDateTime().msecsTo(next));
}

void KPluginChannelRunner::askIn(qint64 milliseconds)
{
    m_requestTimer->start(int(qBound<qint64>(0, milliseconds, std::numeric_limits<int>::max())));
}

void KPluginChannelRunner::startCycle(const QDateTime& due)
{
    if (KPluginChannelNotifyRecord::read().nextRequestTime != due) {
        m_log.logWarning(__func__, "skip to request"); // another program has sent the request
        return;
    }
    m_log.logInfo(__func__, "start to request");
    m_isCycleRunning = true;
    KPluginChannelError error;
    m_publicData = m_dataCache.load(kpluginchannel::findCachedVersions(m_folder).newest, error);
    m_reporter.reportCacheFileIo(error, m_publicData.data.isEmpty());
    m_requester->start(m_publicData);
}

void KPluginChannelRunner::onPublicDataFinished(const KPluginChannelPublicData& data)
{
    KPluginChannelError error;
    m_filters = KPluginChannelProcessNotify::readFilters(KPluginChannelProcessNotify::RequestFilters);
    FlowControlType reason =
        m_publicData.version > 0 ? FlowControlType::VersionChanged : FlowControlType::DataIsEmpty;
    QString cacheResult = "Skipped";
    bool areIdsWanted = true;
    if (data.version == m_publicData.version) {
        const auto chosen = KPluginChannelIdsCache(m_folder).find(data.version, m_filters, error);
        const bool isKnown = !chosen.ids.isEmpty();
        cacheResult = isKnown ? "Succeeded" : "Failed";
        reason = isKnown ? FlowControlType::PersonasDurationExpired : FlowControlType::DataIsEmpty;
        areIdsWanted = !isKnown || chosen.isExpired();
    } else {
        m_dataCache.save(data, error);
        m_reporter.reportCacheFileIo(error, data.data.isEmpty());
        m_publicData = data;
    }
    m_reporter.reportRequestRequireIds({areIdsWanted, kpluginchannel::nameOf(m_requester->status()),
                                        cacheResult, kpluginchannel::nameOf(reason)});
    if (areIdsWanted)
        return m_requester->requestIds(m_filters, reason);
    m_requester->setIdle();
    tellEnd(true, 0, false);
    endCycle();
}

// Writes the list before the shared record says that no request is necessary. If the program ends between
// these steps, the request is repeated.
void KPluginChannelRunner::onFinished(bool succeeded, const QList<qint64>& ids,
                                      const KPluginChannelData& data, qint64 interval)
{
    const bool isWritten = !data.isEmpty() && writeSecondCache(data, m_publicData.version, m_filters);
    tellEnd(succeeded, interval, isWritten);
    if (isWritten) {
        KPluginChannelError error;
        KPluginChannelIdsCache(m_folder).update(m_filters, ids, m_publicData.version,
                                                m_settings->validPersonasDuration(), error);
        m_reporter.reportCacheFileIo(error, false);
    }
    if (!data.isEmpty())
        Q_EMIT dispatch(data);
    endCycle();
}

void KPluginChannelRunner::tellEnd(bool succeeded, qint64 interval, bool isDataNew)
{
    schedule(nextRequestDelay(interval), [&](KPluginChannelNotifyRecord& record) {
        record.dataVersion = m_publicData.version;
        record.requestResult = succeeded;
        ++record.requestSerial;
        ++record.idsSerial;
        record.dataSerial += isDataNew;
    });
    onProcessRequestFinished(succeeded);
}

void KPluginChannelRunner::endCycle()
{
    m_publicData = {};
    m_isCycleRunning = false;
    runWaiting();
}

// Returns the delay in seconds. It is partly random, so that programs that have started together don't send
// requests together.
qint64 KPluginChannelRunner::nextRequestDelay(qint64 interval) const
{
    if (interval > 0)
        return interval;
    const int half = qMax(1, m_settings->intervalTime() / 2);
    return half + QRandomGenerator::global()->bounded(half);
}

void KPluginChannelRunner::onProcessRequestFinished(bool succeeded)
{
    m_log.logInfo(__func__,
                  QString("requestSerial is %1, result %2").arg(m_requestSerial + 1).arg(int(succeeded)));
    Q_EMIT requestFinished(++m_requestSerial, succeeded);
}

void KPluginChannelRunner::onDataChanged()
{
    if (m_secondCache.lastModified() == m_listTime)
        return;
    dispatchSecondCache();
    m_log.logInfo(__func__);
}

#include "moc_KPluginChannelRunner.cpp"
