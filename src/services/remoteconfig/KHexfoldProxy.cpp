#include "services/remoteconfig/KHexfoldProxy.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcc.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "services/remoteconfig/KFilterManager.h"
#include "services/remoteconfig/KHexfoldConvertV3Data.h"
#include "services/remoteconfig/KHexfoldDataExImpl.h"
#include "services/remoteconfig/KHexfoldManager.h"
#include "services/remoteconfig/KHexfoldModuleNode.h"
#include "services/remoteconfig/KHexfoldSharedData.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/KTesselInitPerf.h"
#include "services/remoteconfig/TesselProjects.h"
#include "services/remoteconfig/WatchCall.h"
#include "services/remoteconfig/khexfoldreader.h"

#include <QCoreApplication>
#include <QLibrary>
#include <QSet>
#include <QThread>

#include <atomic>
#include <mutex>

namespace reader = corvane::khexfoldreader;
using corvane::PendingWatch;

namespace {

QString describe(const PendingWatch& watch)
{
    return QString("project %1 module id %2 receiver %3 slot %4")
        .arg(watch.projectId)
        .arg(watch.id)
        .arg(watch.receiver ? watch.receiver->metaObject()->className() : "", watch.member);
}

std::mutex instanceMutex;
std::atomic<KHexfoldProxy*> instance{nullptr};
std::atomic<bool> isReleased{false};

const QString& locale()
{
    static const QString language = krt::i18n::uiLanguage(true);
    return language;
}

} // namespace

struct KHexfoldProxy::Private
{
    bool load();

    // Declared before the manager, so that it is released after it.
    QSharedPointer<QLibrary> library;
    std::atomic<bool> isLoaded{false};
    decltype(&deleteHexfoldManager) destroy = nullptr;
    std::atomic<KHexfoldManager*> manager{nullptr};

    KHexfoldConvertV3Data converter;
    const QSharedPointer<KFilterManager> filters = QSharedPointer<KFilterManager>::create();

    // Guards the members below.
    mutable std::mutex mutex;
    QList<PendingWatch> pendingWatches;
    // Watches that the manager has, but that haven't been notified of data from the last run.
    QList<PendingWatch> untoldWatches;
    QMap<int, bool> projectStates;
    QSet<qint64> initialised;
    QHash<QString, QSharedPointer<KIHexfoldSharedData>> sharedData;
    KTesselInitPerf timing;
};

KHexfoldProxy::KHexfoldProxy()
    : d(std::make_unique<Private>())
{}

KHexfoldProxy::~KHexfoldProxy()
{
    d->manager = nullptr;
    if (d->destroy)
        d->destroy();
}

void KHexfoldProxy::loadHexfoldManager()
{
    if (d->isLoaded)
        return;
    d->timing.setSdkType("khexfold_v1");
    d->timing.start();
    if (d->load())
        handOverWatches();
    endInit();
}

bool KHexfoldProxy::Private::load()
{
    if (useHexfold())
        library = KLibraries::holdAddOn("khexfold");
    if (!library)
        return false;
    const auto create = corvane::functionOf<decltype(&createHexfoldManager)>(library, "createHexfoldManager");
    const auto destructor =
        corvane::functionOf<decltype(&deleteHexfoldManager)>(library, "deleteHexfoldManager");
    if (!create || !destructor)
        return false;
    destroy = destructor;
    isLoaded = true;
    KHexfoldManager* const created = create();
    manager = created;
    if (created)
        created->init();
    return created;
}

void KHexfoldProxy::handOverWatches()
{
    KHexfoldManager* const manager = d->manager;
    std::unique_lock lock(d->mutex);
    // Unlocked for each watch, because the manager reads data and receivers can add and remove watches.
    while (!d->pendingWatches.isEmpty()) {
        const PendingWatch watch = d->pendingWatches.first();
        lock.unlock();
        if (watch.receiver)
            manager->addWatch(watch.projectId, watch.id, watch.receiver, watch.member);
        lock.lock();
        if (d->pendingWatches.removeOne(watch)) {
            d->untoldWatches << watch;
            continue;
        }
        lock.unlock(); // the watch was removed meanwhile
        if (watch.receiver)
            manager->removeWatch(watch.projectId, watch.id, watch.receiver, watch.member);
        lock.lock();
    }
    while (!d->untoldWatches.isEmpty()) {
        const PendingWatch watch = d->untoldWatches.takeFirst();
        lock.unlock();
        if (watch.receiver && getTesselData(watch.projectId, watch.id))
            corvane::callWatch(watch.receiver, watch.member, watch.projectId, watch.id);
        lock.lock();
    }
}

void KHexfoldProxy::endInit()
{
    for (const qint64 projectId : hexfoldProjects()) {
        onTesselProjectInitFinished(projectId);
        triggerTesselProjectDataArrivedInited(projectId);
    }
}

bool KHexfoldProxy::hasInitFinished(qint64 projectId) const
{
    const std::lock_guard lock(d->mutex);
    return isHexfoldProject(projectId) && d->initialised.contains(projectId);
}

void KHexfoldProxy::onTesselProjectInitFinished(qint64 projectId)
{
    {
        const std::lock_guard lock(d->mutex);
        if (d->initialised.contains(projectId))
            return;
        d->initialised << projectId;
    }
    Q_EMIT sigTesselProjectInitFinished(projectId);
    KxLoggerLite::writeInfo("KHexfoldProxy", QString("%1, %2  project inited signal sent")
                                                 .arg("KHexfoldProxy::onTesselProjectInitFinished")
                                                 .arg(projectId));
}

void KHexfoldProxy::onTesselProjectDataArrivedInited(qint64 projectId, bool dataAvailable)
{
    std::unique_lock lock(d->mutex);
    d->projectStates[int(projectId)] = dataAvailable;
    d->timing.markDataAvailable(projectId);
    const KTesselInitPerf timing = d->timing;
    lock.unlock();
    // Not while locked, because the first report of a program asks for the remote configuration.
    timing.reportInit(projectId);
    Q_EMIT sigTesselProjectDataArrivedInited(projectId, dataAvailable);
    KxLoggerLite::writeInfo("KHexfoldProxy", QString("%1, %2 inited signal sent.data available: %3")
                                                 .arg("KHexfoldProxy::onTesselProjectDataArrivedInited")
                                                 .arg(projectId)
                                                 .arg(int(dataAvailable)));
}

void KHexfoldProxy::triggerTesselProjectDataArrivedInited(qint64 projectId)
{
    KxLoggerLite::writeInfo("KHexfoldProxy::triggerTesselProjectDataArrivedInited",
                            QString("project: %1").arg(projectId));
    onTesselProjectDataArrivedInited(projectId, reader::hasLocalData(projectId));
}

void KHexfoldProxy::checkProjectInited(qint64 projectId, bool& known, bool& dataAvailable) const
{
    if (!isHexfoldProject(projectId))
        return;
    const std::lock_guard lock(d->mutex);
    known = d->projectStates.contains(int(projectId));
    dataAvailable = d->projectStates.value(int(projectId));
}

void KHexfoldProxy::addTesselInitFinishedWatch(qint64 projectId, QObject* receiver, const QString& slot)
{
    if (!isHexfoldProject(projectId) || !receiver)
        return;
    const bool isConnected = connect(this, SIGNAL(sigTesselProjectInitFinished(qint64)), receiver,
                                     slot.toLatin1().constData(), Qt::UniqueConnection);
    KxLoggerLite::writeInfo(
        "KHexfoldProxy::addTesselInitFinishedWatch",
        QString("project %1 ; slot name: %2 ; connected: %3").arg(projectId).arg(slot).arg(int(isConnected)));
    if (hasInitFinished(projectId))
        Q_EMIT sigTesselProjectInitFinished(projectId);
}

void KHexfoldProxy::addWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot)
{
    if (!receiver)
        return;
    const PendingWatch watch = {projectId, moduleId, receiver, slot};
    if (isAnalysisModeOn())
        KxLoggerLite::writeInfo("KHexfoldProxy::addWatch", describe(watch));
    std::unique_lock lock(d->mutex);
    // Checked while locked, because pending watches are passed to the manager only once.
    if (KHexfoldManager* const manager = d->manager) {
        lock.unlock();
        manager->addWatch(projectId, moduleId, receiver, slot);
    } else if (!d->pendingWatches.contains(watch)) {
        d->pendingWatches << watch;
    }
}

void KHexfoldProxy::removeWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot)
{
    if (!receiver)
        return;
    const PendingWatch watch = {projectId, moduleId, receiver, slot};
    std::unique_lock lock(d->mutex);
    const bool isPending = d->pendingWatches.removeOne(watch);
    d->untoldWatches.removeOne(watch);
    KHexfoldManager* const manager = d->manager;
    lock.unlock();
    if (isPending) {
        KxLoggerLite::writeInfo("KHexfoldProxy::removeWatch", "pending: " + describe(watch));
    } else if (manager) {
        KxLoggerLite::writeInfo("KHexfoldProxy::removeWatch", describe(watch));
        manager->removeWatch(projectId, moduleId, receiver, slot);
    }
}

void KHexfoldProxy::subscribeTesselProjectInit(qint64 projectId, QObject* context,
                                               const std::function<void(int, bool)>& callback)
{
    constexpr char tag[] = "KHexfoldProxy::subscribeTesselProjectInit";
    if (!isHexfoldProject(projectId))
        return;
    if (!context) {
        KxLoggerLite::writeInfo(tag, "context is null");
        return;
    }
    const bool isConnected =
        connect(this, &KHexfoldProxy::sigTesselProjectDataArrivedInited, context,
                [callback](qint64 project, bool dataAvailable) { callback(int(project), dataAvailable); });
    if (!isConnected) {
        KxLoggerLite::writeInfo(tag, QString("project %1 ; subscribed failed.").arg(projectId));
        return;
    }
    bool isKnown = false;
    bool isAvailable = false;
    checkProjectInited(projectId, isKnown, isAvailable);
    if (isKnown)
        Q_EMIT sigTesselProjectDataArrivedInited(projectId, isAvailable);
}

qint64 KHexfoldProxy::servedProjectId(qint64 projectId) const
{
    return hexfoldProjects().contains(projectId) ? projectId : 0;
}

QSharedPointer<KTesselData> KHexfoldProxy::getTesselData(qint64 projectId, qint64 moduleId)
{
    if (!isHexfoldProject(projectId) || isReleased || !d->isLoaded)
        return {};
    const auto data = d->converter.getTesselData(servedProjectId(projectId), QString::number(moduleId));
    if (!data || isAnalysisModeOn())
        KxLoggerLite::writeInfo(
            "KHexfoldProxy::getTesselData",
            QString(data ? "project %1 ; module id %2 is fetched" : "project %1 ; module id %2 doesn't exist")
                .arg(projectId)
                .arg(moduleId));
    return data;
}

QSharedPointer<KTesselDataEx> KHexfoldProxy::getTesselDataEx(qint64 projectId, qint64 moduleId)
{
    const auto data = getTesselData(projectId, moduleId);
    if (!data)
        return {};
    return QSharedPointer<KHexfoldDataExImpl>::create(data, d->filters->filters(servedProjectId(projectId)));
}

QJsonObject KHexfoldProxy::getMostApplicableGroupConfig(qint64 projectId, qint64 groupId) const
{
    KxLoggerLite::writeInfo("KHexfoldProxy::getMostApplicableGroupConfig",
                            QString("project %1; group id %2").arg(projectId).arg(groupId));
    return JsonHelper::convertStringToQJson(mostApplicableGroupValue(projectId, groupId));
}

QJsonObject KHexfoldProxy::getHexfoldConfig(const QString& functionKey, kzw::ProjectType type) const
{
    const qint64 projectId = kzw::projectId(type);
    qint64 groupId = 0;
    if (!reader::loadFunctionId(functionKey, projectId, groupId))
        return {};
    return JsonHelper::convertStringToQJson(mostApplicableGroupValue(projectId, groupId));
}

QString KHexfoldProxy::translateContext(const QString& placeholder, kzw::ProjectType type,
                                        const QString& defaultText) const
{
    QString text = defaultText;
    reader::loadTranslation(locale(), placeholder, kzw::projectId(type), &text);
    return text;
}

QVariantMap KHexfoldProxy::translationsMap(const QString& placeholder, kzw::ProjectType type) const
{
    return reader::loadTranslationsMap(kzw::projectId(type), placeholder);
}

void KHexfoldProxy::pushMessage(const std::map<std::string, std::string>& message)
{
    KxLoggerLite::writeInfo("KHexfoldProxy::pushMessage", "message received");
    if (KHexfoldManager* const manager = d->manager)
        manager->pushMessage(message);
}

void KHexfoldProxy::pushMessage(QList<KTessel::PendingMessage> messages)
{
    KxLoggerLite::writeInfo("KHexfoldProxy::pushMessage",
                            QString("%1 messages received").arg(messages.size()));
    if (KHexfoldManager* const manager = d->manager)
        manager->pushMessages(messages);
}

void KHexfoldProxy::clean()
{
    if (KHexfoldManager* const manager = d->manager)
        manager->clean();
}

void KHexfoldProxy::clearCache(qint64 projectId)
{
    d->converter.clearProjectCache(projectId);
    d->filters->removeCacheIds(projectId);
    KxLoggerLite::writeInfo("KHexfoldProxy::clearCache",
                            QString("clear config data cache and ids cache of project %1").arg(projectId));
}

void KHexfoldProxy::cleanDataCache()
{
    d->converter.cleanTesselDataCache();
}

QSharedPointer<KIHexfoldSharedData> KHexfoldProxy::sharedData(const QString& name)
{
    if (isReleased)
        return {};
    const std::lock_guard lock(d->mutex);
    QSharedPointer<KIHexfoldSharedData>& data = d->sharedData[name];
    if (!data)
        data = QSharedPointer<KHexfoldSharedData>::create(name);
    return data;
}

QSharedPointer<KIFilterManager> KHexfoldProxy::filterManager() const
{
    return d->filters;
}

bool KHexfoldProxy::isAnalysisModeOn()
{
    static const bool isOn =
        krt::kcc::value("vekoffice/plugins/khexfold/analysis_mode_switch_on", false).toBool();
    return isOn;
}

KHexfoldProxy* hexfoldProxyInstance()
{
    if (isReleased || !useHexfold())
        return nullptr;
    if (KHexfoldProxy* const known = instance)
        return known;
    // The object must be created on the GUI thread, where the account changes. Until then, there is no data
    // for other threads.
    if (qApp && QThread::currentThread() != qApp->thread())
        return nullptr;
    const std::lock_guard lock(instanceMutex);
    if (!instance && !isReleased)
        instance = new KHexfoldProxy;
    return instance;
}

void hexfoldProxyRelease()
{
    const std::lock_guard lock(instanceMutex);
    isReleased = true;
    delete instance.exchange(nullptr);
}

QSharedPointer<KIFilterManager> corvane::filterManager()
{
    const KHexfoldProxy* const proxy = hexfoldProxyInstance();
    return proxy ? proxy->filterManager() : nullptr;
}

void corvane::clearKHexfoldDataCache(qint64 projectId)
{
    if (KHexfoldProxy* const proxy = hexfoldProxyInstance())
        proxy->clearCache(projectId);
}

QSharedPointer<KIHexfoldSharedData> corvane::hexfoldSharedData(const QString& name)
{
    KHexfoldProxy* const proxy = hexfoldProxyInstance();
    return proxy ? proxy->sharedData(name) : nullptr;
}

#include "moc_KHexfoldProxy.cpp"
