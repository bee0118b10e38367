#include "services/telemetry/KDcInfoC.h"

#include "core/CloudUser.h"
#include "core/KCoreApplication.h"
#include "core/KLibraries.h"
#include "core/PluginFinder.h"
#include "platform/UserFolder.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/domains/KDomainMgr.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/KDcInfoCPrivate.h"
#include "services/telemetry/PrivacyProtocol.h"

#include <QDir>
#include <QFileInfo>
#include <QTimer>

using namespace std::chrono_literals;

namespace {

constexpr char AddOn[] = "vizozo";
constexpr char PathGroup[] = "kdcinfoc/sdkpath";

std::atomic<KDcInfoC*> theBridge{nullptr};

// Returns whether the library is one of the suite's own. Other programs can write to the settings and to the
// downloaded plug-ins.
bool isTrusted(const QString& path)
{
    return QFileInfo(path).isFile() &&
           (krt::dirs::inPluginDownloadDir(path) || krt::dirs::inBlackDownloadDir(path)) &&
           KLibraries::isAllowed(path);
}

QString libraryIn(const QString& folder)
{
    return folder.isEmpty() ? QString() : QDir::toNativeSeparators(folder + '/' + krt::getLibFileName(AddOn));
}

// Returns the newest downloaded copy, or else the one that was installed with the suite.
QString newestAddOn()
{
    const QString path = libraryIn(corvane::pluginFinder().folder(AddOn));
    return isTrusted(path) ? path : libraryIn(krt::pluginconfig::getPluginPath(AddOn));
}

QString storedPath()
{
    krt::KCommonSettings settings;
    settings.beginGroup(PathGroup);
    return settings.value("version").toString() == krt::info::version() ? settings.value("path").toString()
                                                                        : QString();
}

QString cachePath()
{
    QString folder = KDcInfoCDetail::cachePath();
    if (folder.isEmpty())
        folder = krt::dirs::halvaneHome() + '/' + krt::kcmc::value("KrtDirs", "CacheSubPathDcsdk");
    platform::makeUserFolder(folder);
    return QDir::toNativeSeparators(folder);
}

bool isDebugging()
{
    return krt::KPluginsSettings().value(QString(AddOn) + "/debugmode").toBool();
}

QString applicationId()
{
    const auto* const application = corvane::application();
    const QString id = application ? application->getDcAppId() : QString();
    return id.isEmpty() ? krt::kcmc::value("DcAppKey", "value") : id;
}

} // namespace

QString KDcInfoC::Private::addOnPath()
{
    const std::lock_guard lock(pathMutex);
    if (path.isEmpty()) {
        path = storedPath();
        if (!isTrusted(path)) {
            path = newestAddOn();
            hasAskedForPlugin = true;
            storeAddOnPath(path);
        }
    }
    return path;
}

void KDcInfoC::Private::storeAddOnPath(const QString& newPath)
{
    krt::KCommonSettings settings;
    settings.beginGroup(PathGroup);
    settings.setValue("path", newPath);
    settings.setValue("version", krt::info::version());
}

KDcInfoC::KDcInfoC(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(*this))
{
    d->runTime.start();
    if (parent)
        parent->setProperty("__corvane_kdcinfoc__", QVariant::fromValue<QObject*>(this));
    theBridge = this;
    corvane::setUsageEventReceiver(&d->receiver);
    QTimer::singleShot(0, this, &KDcInfoC::onInitKdcConnection);
}

KDcInfoC::~KDcInfoC()
{
    const krt::PerfMethodSpan span("KDcInfoC::~KDcInfoC");
    stop();
}

void KDcInfoC::stop()
{
    corvane::setUsageEventReceiver(nullptr);
    theBridge = nullptr;
    const std::unique_lock lock(d->addOnMutex);
    if (d->isPolished.exchange(false) && d->addOn.uninit)
        d->addOn.uninit();
    d->addOn = {};
}

KDcInfoC* KDcInfoC::instance()
{
    return theBridge;
}

bool KDcInfoC::isPolished() const
{
    return d->isPolished;
}

bool KDcInfoC::checkLoadLibState() const
{
    return d->isLoaded;
}

QPointer<QLibrary> KDcInfoC::lib() const
{
    return d->library.data();
}

QString KDcInfoC::getMC()
{
    return KDcInfoCDetail::getMC();
}

QString KDcInfoC::getHdid()
{
    return {};
}

QString KDcInfoC::getUuid()
{
    return {};
}

QString KDcInfoC::getGuid()
{
    return {};
}

QString KDcInfoC::getPreChannelID()
{
    return {};
}

QString KDcInfoC::getPreinstallUuid()
{
    return {};
}

void KDcInfoC::ensurePolished()
{
    // Determining the IDs can itself post events, on the same thread.
    if (d->isPolished || d->polishingThread == std::this_thread::get_id())
        return;
    std::call_once(d->polishOnce, [this] {
        d->polishingThread = std::this_thread::get_id();
        polish();
        d->polishingThread = std::thread::id();
        d->isPolished = true;
    });
}

void KDcInfoC::polish()
{
    const krt::PerfMethodSpan span("KDcInfoC::ensurePolished");
    loadLibrary();
    if (!d->addOn.init)
        return;
    if (!krt::product::isDisableGlobalInfocollect())
        startCollecting();
    // Called on the GUI thread, because this one may end.
    QMetaObject::invokeMethod(this, [this] {
        d->switchWatcher = std::make_unique<platform::SettingsWatcher>(krt::KCommonSettings());
        connect(d->switchWatcher.get(), &platform::SettingsWatcher::changed, this, &KDcInfoC::onSwitched);
        onSwitched();
        if (!isPrivacyProtocolAccepted())
            d->privacyWatcher = std::make_unique<KOemAuthAcceptedNotify>(
                [this](bool isAcceptedNow) { onPrivacyChanged(isAcceptedNow); });
    });
}

void KDcInfoC::startCollecting()
{
    const CollectionAddOn& addOn = d->addOn;
    const bool isAccepted = isPrivacyProtocolAccepted();
    CollectionValues headers(addOn);
    collectionidentity::addHeaders(headers, isAccepted);
    // Without the user's consent, no IDs are sent.
    const KDcInfoCDetail::ReportedIdentifiers who =
        isAccepted ? KDcInfoCDetail::reportedIdentifiers(true) : KDcInfoCDetail::ReportedIdentifiers();
    const QString userId = isAccepted ? corvane::cloudUserId() : QString();
    addOn.init(addOnText(cachePath()), addOnText(applicationId()), addOnText(krt::info::version()),
               addOnText(getMC()), addOnText(who.guid), addOnText(who.uuid), addOnText(userId),
               headers.handle(), isDebugging());
    d->isCollecting = true;
    d->hasIds = isAccepted;
    updateKdcDomains();
}

// Starts or stops the collection when the user changes the setting. Events that haven't been sent are kept
// then. Starts it again if the user no longer agrees to be identified, because the add-on can't forget the
// IDs otherwise. Doesn't lock: the add-on is thread-safe, and determining the IDs can post events.
void KDcInfoC::onSwitched()
{
    const bool isWanted = !krt::product::isDisableGlobalInfocollect();
    const bool isAccepted = isPrivacyProtocolAccepted();
    // Starting the collection again would cancel requests for the server's values.
    if (d->isCollecting && !d->hasIds && isAccepted)
        onPrivacyChanged(true);
    const bool mustForget = d->isCollecting && d->hasIds && !isAccepted;
    if ((isWanted == d->isCollecting && !mustForget) || !d->addOn.init || !d->addOn.uninit)
        return;
    if (d->isCollecting.exchange(false))
        d->addOn.uninit();
    if (isWanted)
        startCollecting();
}

void KDcInfoC::loadLibrary()
{
    if (!krt::kcmc::support("GlobalInfoCollect"))
        return;
    d->library = KLibraries::holdFile(d->addOnPath(), nullptr, true);
    if (!d->library)
        return;
    Q_EMIT addOnLoaded(AddOn);
    d->addOn.resolve(*d->library);
    d->isLoaded = true;
}

void KDcInfoC::onInitKdcConnection()
{
    auto* const application = corvane::application();
    if (!application || !krt::kcmc::support("GlobalInfoCollect"))
        return;
    if (const KCloudSvrProxy* const cloud = application->cloudService()) {
        connect(cloud, &KCloudSvrProxy::initFinished, this, &KDcInfoC::onUpdateUserID);
        connect(cloud, &KCloudSvrProxy::userInfoChange, this, &KDcInfoC::onUpdateUserID);
        connect(cloud, &KCloudSvrProxy::logincancel, this, &KDcInfoC::onUpdateUserID);
        connect(cloud, &KCloudSvrProxy::disconnected, this, &KDcInfoC::onUpdateUserID);
    }
    // Not all programs have a cloud service.
    if (const kacctoutsdk::KAccountSdkProxy* const sdk = application->getAccountSDK())
        connect(sdk, &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, this, &KDcInfoC::onUpdateUserID);
    const bool isAwaited =
        corvane::pluginFinder().whenListed(this, [this] { onTryUpdateDllPathInfoToReg(); });
    if (const KThreadTiming* const timing = isAwaited ? nullptr : application->getThreadTiming()) {
        connect(timing, &KThreadTiming::threadTiming, this, &KDcInfoC::onTryUpdateDllPathInfoToReg,
                Qt::UniqueConnection);
        QTimer::singleShot(20s, this, &KDcInfoC::onTryUpdateDllPathInfoToReg);
    }
    if (KDomainMgr* const domains = application->getDomainMgr())
        connect(domains, &KDomainMgr::configUpdated, this, &KDcInfoC::onUpdateKdcDomains);
}

// Stores the path of the current add-on for the next start.
void KDcInfoC::onTryUpdateDllPathInfoToReg()
{
    const std::lock_guard lock(d->pathMutex);
    if (d->hasAskedForPlugin)
        return;
    d->hasAskedForPlugin = true;
    const QString newest = newestAddOn();
    if (newest != storedPath())
        d->storeAddOnPath(newest);
}

void KDcInfoC::onUpdateUserID()
{
    if (!krt::kcmc::support("GlobalInfoCollect"))
        return;
    const auto lock = d->lockAddOn();
    if (d->addOn.updateAccountId && isPrivacyProtocolAccepted())
        d->addOn.updateAccountId(addOnText(corvane::cloudUserId()));
    updateCustomHeaders();
}

void KDcInfoC::updateCustomHeaders()
{
    if (!KDcInfoCDetail::isFirebasePlatform() || !d->addOn.updateHeaders)
        return;
    CollectionValues headers(d->addOn);
    collectionidentity::addAccountHeaders(headers);
    d->addOn.updateHeaders(headers.handle());
}

void KDcInfoC::onPrivacyChanged(bool isAccepted)
{
    const std::shared_lock lock(d->addOnMutex);
    if (!d->addOn.updateHeaders)
        return;
    if (isAccepted)
        d->hasIds = true;
    CollectionValues headers(d->addOn);
    if (!headers.handle())
        return;
    collectionidentity::addPrivacyHeaders(headers, isAccepted);
    d->addOn.updateHeaders(headers.handle());
    if (d->addOn.updateAccountId)
        d->addOn.updateAccountId(addOnText(isAccepted ? corvane::cloudUserId() : QString()));
}

void KDcInfoC::onUpdateKdcDomains()
{
    // Doesn't load the add-on while the user has disabled usage reports.
    if (!d->isPolished && krt::product::isDisableGlobalInfocollect())
        return;
    const auto lock = d->lockAddOn();
    updateKdcDomains();
}

void KDcInfoC::updateKdcDomains()
{
    const QString parameters = collectionidentity::parametersServerUrl();
    if (!parameters.isEmpty() && d->addOn.updateParametersUrl)
        d->addOn.updateParametersUrl(addOnText(parameters));
    const QString collector = collectionidentity::collectorUrl();
    if (!collector.isEmpty() && d->addOn.updateCollectorUrl)
        d->addOn.updateCollectorUrl(addOnText(collector));
}

void KDcInfoC::onDcQuit()
{
    d->privacyWatcher = nullptr;
    d->switchWatcher = nullptr;
}

#include "moc_KDcInfoC.cpp"
