#include "services/remoteconfig/KTessel.h"

#include "core/AddOnFunction.h"
#include "core/CloudUser.h"
#include "core/KCoreApplication.h"
#include "core/KLibraries.h"
#include "core/ProgramStart.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/remoteconfig/KHexfoldProxy.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/KTesselDataEx.h"
#include "services/remoteconfig/KTesselInitPerf.h"
#include "services/remoteconfig/KTesselManager.h"
#include "services/remoteconfig/TesselProjects.h"
#include "services/remoteconfig/WatchCall.h"

#include <atomic>
#include <mutex>

using corvane::PendingWatch;

namespace {

// Returns null for a project of the other add-on.
KHexfoldProxy* proxyOf(qint64 projectId)
{
    return isHexfoldProject(projectId) ? hexfoldProxyInstance() : nullptr;
}

QString i18nCacheKey(const QString& key)
{
    return "vekoffice/plugins/tessel/i18n/" + key;
}

} // namespace

struct KTessel::Private
{
    KTesselManager* readyManager() const { return isInitialised ? manager.load() : nullptr; }

    // Never released, because the manager and the objects that it returns use its code.
    QSharedPointer<QLibrary> library;
    std::atomic<KTesselManager*> manager{nullptr};
    std::atomic<bool> isInitialised{false};

    std::mutex watchMutex;
    // Whether the add-on is still expected. If not, nothing is stored for it.
    std::atomic<bool> isAwaited{true};
    QList<PendingWatch> watches;
    QList<PendingWatch> initWatches;
    QMap<int, bool> projectStates;
    KTesselInitPerf timing;

    std::mutex messageMutex;
    bool keepsMessages = true;
    QList<PendingMessage> messages;
};

int kzw::projectId(ProjectType type)
{
    switch (type) {
    case ProjectType::Second:
        return 119;
    case ProjectType::Third:
        return 128;
    default:
        return KTessel::k_defalutProjectId;
    }
}

KTessel::KTessel(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    connect(qApp, &QCoreApplication::aboutToQuit, this, &KTessel::clean);
    if (const KThreadTiming* const start = corvane::comingStart())
        connect(start, &KThreadTiming::threadTiming, this, &KTessel::onThreadTiming_Init,
                Qt::UniqueConnection);
    else
        doInit();
}

KTessel::~KTessel()
{
    hexfoldProxyRelease();
}

KTessel* KTessel::getInstance()
{
    const KCoreApplication* const application = corvane::application();
    return application ? application->getTessel() : nullptr;
}

void KTessel::onThreadTiming_Init()
{
    disconnect(sender(), nullptr, this, nullptr);
    doInit();
}

void KTessel::doInit()
{
    const krt::PerfMethodSpan span("KTessel::doInit");
    KHexfoldProxy* const proxy = hexfoldProxyInstance();
    if (krt::appName() != "mavmisc" && krt::kcmc::support("Tessel")) {
        if (proxy)
            proxy->loadHexfoldManager();
        loadTessel();
        initTessel();
    } else if (proxy) {
        proxy->endInit();
    }
    pushPendingMessages();
    if (!d->manager)
        endInitWithoutAddOn();
}

// Notifies the receivers that wait for the initialisation, although there is no add-on.
void KTessel::endInitWithoutAddOn()
{
    std::unique_lock lock(d->watchMutex);
    d->isAwaited = false;
    d->watches.clear();
    const QList<PendingWatch> watches = std::exchange(d->initWatches, {});
    lock.unlock();
    for (const PendingWatch& watch : watches) {
        if (watch.receiver)
            corvane::callWatch(watch.receiver, watch.member, watch.projectId);
    }
}

void KTessel::loadTessel()
{
    if (!useTessel())
        return;
    d->timing.setSdkType("ktessel");
    d->timing.start();
    d->library = KLibraries::holdAddOn("ktessel");
    const auto manager =
        corvane::functionOf<decltype(&GetKTesselManagerInstance)>(d->library, "GetKTesselManagerInstance");
    if (!manager)
        return;
    d->manager = manager();
    if (d->manager)
        Q_EMIT ktesselSdkLoaded();
}

void KTessel::initTessel()
{
    KTesselManager* const manager = d->manager;
    if (!manager || d->isInitialised)
        return;
    const krt::PerfMethodSpan span("KTesselManager::init");
    manager->init();
    d->isInitialised = true;
    KxLoggerLite::writeInfo("KTessel::initTessel", "KTesselManager::init is called");
    const bool isSubscribed = manager->subscribeProjectInit(
        this, [this](int projectId, bool dataAvailable) { onProjectInited(projectId, dataAvailable); });
    KxLoggerLite::writeInfo("KTessel::initTessel", QString("subscribed %1").arg(int(isSubscribed)));

    manager->addInitFinishedWatch(this, SLOT(onInitFinished(qint64)));
    std::unique_lock lock(d->watchMutex);
    const QList<PendingWatch> watches = std::exchange(d->initWatches, {});
    lock.unlock();
    for (const PendingWatch& watch : watches) {
        if (watch.receiver)
            manager->addInitFinishedWatch(watch.projectId, watch.receiver, watch.member);
    }
    if (const KCloudSvrProxy* const cloud = corvane::cloudService()) {
        connect(cloud, &KCloudSvrProxy::loginStatusChanged, this, &KTessel::onLoginStatusChanged);
        onLoginStatusChanged();
    }
}

void KTessel::clean()
{
    if (KHexfoldProxy* const proxy = hexfoldProxyInstance())
        proxy->clean();
}

void KTessel::onLoginStatusChanged()
{
    KTesselManager* const manager = d->manager;
    if (!manager || !corvane::cloudService())
        return;
    KxLoggerLite::writeInfo("ktessel", "login status changed");
    // Not from the cloud service's record, because a program that starts shouldn't create the user's folders.
    const QString userId = corvane::cloudUserId();
    for (const qint64 projectId : {60, 119, 128})
        manager->setProjectParam(projectId, "user_id", userId.isEmpty() ? "0" : userId);
}

void KTessel::onInitFinished(qint64 projectId)
{
    KxLoggerLite::writeInfo("ktessel", QString("project %1, tessel is initializated").arg(projectId));
    KTesselManager* const manager = d->manager;
    if (!manager)
        return;
    std::unique_lock lock(d->watchMutex);
    const QList<PendingWatch> watches = std::exchange(d->watches, {});
    lock.unlock();
    for (const PendingWatch& watch : watches) {
        if (watch.receiver)
            manager->addWatch(watch.projectId, watch.id, watch.receiver, watch.member);
    }
    // Notifies receivers of data that arrived before they were added. They can add and remove watches.
    for (const PendingWatch& watch : watches) {
        if (watch.receiver && getData(watch.projectId, watch.id))
            corvane::callWatch(watch.receiver, watch.member, watch.projectId, watch.id);
    }
}

void KTessel::onProjectInited(qint64 projectId, bool dataAvailable)
{
    std::unique_lock lock(d->watchMutex);
    d->projectStates[int(projectId)] = dataAvailable;
    d->timing.markDataAvailable(projectId);
    const KTesselInitPerf timing = d->timing;
    lock.unlock();
    // Not while locked, because the first report of a program asks for the remote configuration.
    timing.reportInit(projectId);
    Q_EMIT projectInited(projectId, dataAvailable);
    KxLoggerLite::writeInfo(
        "KTessel::onProjectInited",
        QString("%1 inited signal sent, data available %2").arg(projectId).arg(int(dataAvailable)));
}

void KTessel::addInitFinishedWatch(QObject* receiver, const QString& member)
{
    addInitFinishedWatch(k_defalutProjectId, receiver, member);
}

void KTessel::addInitFinishedWatch(qint64 projectId, QObject* receiver, const QString& member)
{
    if (KHexfoldProxy* const proxy = proxyOf(projectId)) {
        proxy->addTesselInitFinishedWatch(projectId, receiver, member);
        return;
    }
    if (KTesselManager* const manager = d->manager) {
        manager->addInitFinishedWatch(projectId, receiver, member);
        return;
    }
    KxLoggerLite::writeInfo("ktessel", QString("add init watcher: project id is %1,object is %2, event is %3")
                                           .arg(projectId)
                                           .arg(receiver ? receiver->metaObject()->className() : "", member));
    std::unique_lock lock(d->watchMutex);
    if (d->isAwaited) {
        d->initWatches.append({projectId, 0, receiver, member});
        return;
    }
    lock.unlock();
    if (receiver)
        corvane::callWatch(receiver, member, projectId);
}

void KTessel::addWatch(qint64 id, QObject* receiver, const QString& member)
{
    addWatch(k_defalutProjectId, id, receiver, member);
}

void KTessel::addWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member)
{
    if (KHexfoldProxy* const proxy = proxyOf(projectId)) {
        proxy->addWatch(projectId, id, receiver, member);
        return;
    }
    if (KTesselManager* const manager = d->readyManager()) {
        manager->addWatch(projectId, id, receiver, member);
        return;
    }
    const PendingWatch watch = {projectId, id, receiver, member};
    const std::lock_guard lock(d->watchMutex);
    if (d->isAwaited && !d->watches.contains(watch))
        d->watches << watch;
}

void KTessel::removeWatch(qint64 id, QObject* receiver, const QString& member)
{
    removeWatch(k_defalutProjectId, id, receiver, member);
}

void KTessel::removeWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member)
{
    if (KHexfoldProxy* const proxy = proxyOf(projectId)) {
        proxy->removeWatch(projectId, id, receiver, member);
        return;
    }
    // The watch may still be pending although the add-on is loaded.
    std::unique_lock lock(d->watchMutex);
    const bool wasWaiting = d->watches.removeOne({projectId, id, receiver, member});
    lock.unlock();
    if (wasWaiting) {
        KxLoggerLite::writeInfo(
            "ktessel", QString("remove data watcher from pendding list: project id is %1, child id is %2, "
                               "object is %3, event is %4")
                           .arg(projectId)
                           .arg(id)
                           .arg(receiver ? receiver->metaObject()->className() : "", member));
    } else if (KTesselManager* const manager = d->readyManager()) {
        manager->removeWatch(projectId, id, receiver, member);
    }
}

QSharedPointer<KTesselData> KTessel::getData(qint64 projectId, qint64 id) const
{
    if (KHexfoldProxy* const proxy = proxyOf(projectId))
        return proxy->getTesselData(projectId, id);
    KTesselManager* const manager = d->readyManager();
    return manager ? manager->getData(projectId, id) : nullptr;
}

QSharedPointer<KTesselData> KTessel::getData(qint64 id) const
{
    return getData(k_defalutProjectId, id);
}

QSharedPointer<KTesselDataEx> KTessel::getDataEx(qint64 projectId, qint64 id) const
{
    if (KHexfoldProxy* const proxy = proxyOf(projectId))
        return proxy->getTesselDataEx(projectId, id);
    KTesselManager* const manager = d->manager;
    return manager ? manager->getDataEx(projectId, id) : nullptr;
}

QSharedPointer<KTesselDataEx> KTessel::getDataEx(qint64 id) const
{
    return getDataEx(k_defalutProjectId, id);
}

QJsonObject KTessel::getMostApplicableGroupConfig(qint64 projectId, qint64 groupId) const
{
    if (const KHexfoldProxy* const proxy = proxyOf(projectId))
        return proxy->getMostApplicableGroupConfig(projectId, groupId);
    return getMostApplicableKtesselConfig(projectId, groupId);
}

QJsonObject KTessel::getMostApplicableKtesselConfig(qint64 projectId, qint64 groupId) const
{
    const auto group = getData(projectId, groupId);
    const auto first = group && group->isGroup() ? group->children().value(0) : nullptr;
    return first && !first->isGroup() ? first->valuesToJsonValue().toObject() : QJsonObject();
}

QJsonObject KTessel::getHexfoldConfig(const QString& functionKey, kzw::ProjectType type) const
{
    const KHexfoldProxy* const proxy = proxyOf(kzw::projectId(type));
    return proxy ? proxy->getHexfoldConfig(functionKey, type) : QJsonObject();
}

bool KTessel::hasInitFinished() const
{
    return hasInitFinished(k_defalutProjectId);
}

bool KTessel::hasInitFinished(qint64 projectId) const
{
    if (const KHexfoldProxy* const proxy = proxyOf(projectId))
        return proxy->hasInitFinished(projectId);
    KTesselManager* const manager = d->manager;
    return manager ? manager->hasInitFinished(projectId) : !d->isAwaited;
}

void KTessel::checkProjectInited(int projectId, bool& known, bool& dataAvailable) const
{
    if (const KHexfoldProxy* const proxy = proxyOf(projectId)) {
        proxy->checkProjectInited(projectId, known, dataAvailable);
        return;
    }
    const std::lock_guard lock(d->watchMutex);
    known = d->projectStates.contains(projectId);
    dataAvailable = d->projectStates.value(projectId);
}

void KTessel::subscribeProjectInit(int projectId, QObject* context,
                                   const std::function<void(int, bool)>& callback)
{
    constexpr char tag[] = "KTessel::subscribeProjectInit";
    if (KHexfoldProxy* const proxy = proxyOf(projectId)) {
        proxy->subscribeTesselProjectInit(projectId, context, callback);
        return;
    }
    if (!context) {
        KxLoggerLite::writeInfo(tag, "context is null");
        return;
    }
    const bool isConnected =
        connect(this, &KTessel::projectInited, context,
                [callback](qint64 project, bool hasData) { callback(int(project), hasData); });
    if (!isConnected)
        KxLoggerLite::writeInfo(tag, QString("project %1 ; subscribed failed.").arg(projectId));
}

void KTessel::pushMessage(const std::map<std::string, std::string>& parameters, const QByteArray& payload)
{
    constexpr char tag[] = "KTessel::pushMessage";
    const PendingMessage message = {parameters, payload};
    std::unique_lock lock(d->messageMutex);
    if (d->keepsMessages) {
        KxLoggerLite::writeInfo(tag, "add a msg to pending queue");
        d->messages << message;
        return;
    }
    lock.unlock();
    // The function for lists also passes the payload.
    if (KHexfoldProxy* const proxy = hexfoldProxyInstance())
        proxy->pushMessage(QList<PendingMessage>{message});
    if (KTesselManager* const manager = d->readyManager()) {
        KxLoggerLite::writeInfo(tag, "push a single msg");
        manager->pushMessage(parameters, payload);
    }
}

void KTessel::pushPendingMessages()
{
    std::unique_lock lock(d->messageMutex);
    QList<PendingMessage> messages = std::exchange(d->messages, {});
    d->keepsMessages = false;
    lock.unlock();
    KHexfoldProxy* const proxy = hexfoldProxyInstance();
    if (proxy && !messages.isEmpty())
        proxy->pushMessage(messages);
    KTesselManager* const manager = d->readyManager();
    if (!manager)
        return;
    const int count = messages.size();
    if (count > 0)
        manager->pushMessages(messages);
    KxLoggerLite::writeInfo("KTessel::pushPendingMessages",
                            QString("size of pending msg queue is %1").arg(count));
}

QString KTessel::translateContext(const QString& placeholder, kzw::ProjectType type,
                                  const QString& defaultText) const
{
    const int projectId = kzw::projectId(type);
    if (const KHexfoldProxy* const proxy = proxyOf(projectId))
        return proxy->translateContext(placeholder, type, defaultText);
    KTesselManager* const manager = d->readyManager();
    return manager ? manager->translateContext(placeholder, projectId, defaultText) : defaultText;
}

QString KTessel::i18nFieldName(const QString& fieldName)
{
    return fieldName.isEmpty() ? QString() : "i18n_" + fieldName;
}

QString KTessel::getI18nCacheFromConfigCenter(const QString& key) const
{
    static const QString language = krt::i18n::uiLanguage(true);
    return key.isEmpty() ? QString()
                         : krt::kcc::flushRead(i18nCacheKey(key)).toMap().value(language).toString();
}

void KTessel::setI18nCacheToConfigCenter(const QString& key, kzw::ProjectType type)
{
    if (key.isEmpty())
        return;
    const int projectId = kzw::projectId(type);
    QVariantMap translations;
    if (const KHexfoldProxy* const proxy = proxyOf(projectId))
        translations = proxy->translationsMap(key, type);
    else if (KTesselManager* const manager = d->readyManager())
        translations = manager->i18nTranslations(key, projectId);
    if (!translations.isEmpty())
        krt::kcc::flushWrite(i18nCacheKey(key), translations);
}

#include "moc_KTessel.cpp"
