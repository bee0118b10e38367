// The composition root, the only place that knows all services. Those for web pages are in WebServices.cpp.
// The order of the steps matters: a service may depend on those above it.

#include "core/KCopilotProxy.h"
#include "core/KCoreApplication.h"
#include "core/KCoreApplicationPrivate.h"
#include "core/KHostSysInfoUtils.h"
#include "core/KLibraries.h"
#include "desktop/KFeedbackDlgMgr.h"
#include "desktop/KOnlineFileConfigMgr.h"
#include "desktop/OnlineFileTypes.h"
#include "net/DnsHook.h"
#include "net/KxBestDnsBindHelper.h"
#include "platform/LibraryFunction.h"
#include "platform/Modules.h"
#include "platform/desktop/DesktopEntry.h"
#include "platform/download/NetworkLibrary.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/info.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/onlineparams.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "plugins/apps/AppRules.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/instance/IKPluginKeeper.h"
#include "plugins/instance/KxPluginVerifier.h"
#include "plugins/manager/KEntCloudConfigLoader.h"
#include "plugins/manager/KEntryControlLoader.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/PluginLibraries.h"
#include "plugins/manager/kpluginconfig.h"
#include "plugins/services/KPluginInfoCollector.h"
#include "runtime/cachefile/KCacheFileManager.h"
#include "runtime/threads/KAsyncScheduler.h"
#include "runtime/threads/KMainApartment.h"
#include "runtime/threads/KThreadPool.h"
#include "runtime/threads/KThreadTiming.h"
#include "runtime/threads/ThreadsAtEnd.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KdcSvrProxy.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/OwnHosts.h"
#include "services/domains/ServiceDomains.h"
#include "services/icons/KAppIconLoader.h"
#include "services/remoteconfig/KCloudFuncCfg.h"
#include "services/remoteconfig/KConfigCenterSdkLoader.h"
#include "services/remoteconfig/KOperationStrategyProxy.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/OnlineParameters.h"
#include "services/remoteconfig/RemoteRules.h"
#include "services/remoteconfig/switches/KicWrapper.h"
#include "services/security/sandbox/RIzuvovuController.h"
#include "services/telemetry/CollectionRules.h"
#include "services/telemetry/KDcInfoC.h"
#include "services/telemetry/SafeCheckReport.h"
#include "startup/web/WebServices.h"

#include <QFileInfo>
#include <QStyleHints>
#include <QThread>

namespace {

const QString Maker = QStringLiteral("Halvane");
constexpr int StartDragDistance = 4;

bool isOn(const QVariant& value)
{
    return value.toString().compare(QLatin1String("on"), Qt::CaseInsensitive) == 0;
}

// Gives this file access to the constructor.
class KMakeOperationStrategyProxy : public KOperationStrategyProxy
{
public:
    explicit KMakeOperationStrategyProxy(QObject* parent)
        : KOperationStrategyProxy(parent)
    {}
};

bool hasEnterpriseConfiguration()
{
    const char* const name = "EnableEntCloudConfigModule";
    return krt::kcmc::support(name) ||
           krt::product::getFuncSwitchState(name, false, krt::product::KRTRegInfo());
}

// Gives pages the object "Account" while the account's add-on runs.
void offerAccountToPages(kacctoutsdk::KAccountSdkProxy& account, bool isRunning)
{
    const auto creator =
        reinterpret_cast<IKPluginKeeper::ApiCreator>(account.resolve("GetExtensionJsApiObj"));
    IKPluginKeeper* const keeper = IKPluginKeeper::current();
    if (keeper && creator)
        keeper->registerPluginApiToJs("Account", isRunning ? creator : nullptr);
}

// Sets the name of the program's launcher, by which desktops on Wayland find the program's name and icon.
// Otherwise, Qt would put the maker's domain in front of the name. Without a launcher, changes nothing,
// because programs can restore a domain of their own later.
void nameLauncher()
{
    const QString name = QFileInfo(QCoreApplication::applicationFilePath()).fileName();
    if (QGuiApplication::desktopFileName().isEmpty() &&
        !platform::desktopEntryPath(name + ".desktop").isEmpty())
        QGuiApplication::setDesktopFileName(name);
}

// Trusts the product's own servers, whose certificates may not be signed by an authority.
void trustProductServers()
{
    const QString certificate = krt::kcmc::value("ServerCertificate", "File");
    if (!certificate.isEmpty())
        platform::network::trustCertificates(certificate);
}

} // namespace

KCoreApplication::KCoreApplication(int& argumentCount, char** arguments, const QString& applicationName,
                                   const QString& productName, const QString& version, bool noDomainMgr,
                                   QPlatformIntegrationConfig*)
    : QApplication(argumentCount, arguments)
    , d(new KCoreApplicationPrivate)
{
    const krt::PerfMethodSpan constructor("KCoreApplication::KCoreApplication");
    holdCorvaneParts();
    // Created first, because the destructor needs the threads, also if this object is static.
    corvane::KThreadPool::globalInstance();
    corvane::setProgramStage(corvane::ProgramStage::Running);
    corvane::endThreadsAtExit();
    // Connected first, so that no other object is notified earlier. event() can't be used, because quit()
    // sends no event.
    connect(this, &QCoreApplication::aboutToQuit, this, [this] {
        if (!std::exchange(d->isQuitAnnounced, false))
            Q_EMIT beforeAppAboutToQuit();
        corvane::setProgramStage(corvane::ProgramStage::HasQuit);
    });
    {
        const krt::PerfStepSpan span("KCoreApplication:krt:init");
        krt::init(Maker, productName, version, applicationName);
        KLibraries::begin();
        KLibraries::setProof(KxPluginVerifier::isGenuine);
        registerPluginFinder();
        // Reported on the next turn of the event loop, because services that the report needs may be loading
        // the library.
        KLibraries::setLoadReporter([](const QString& name, bool isLoaded) {
            QMetaObject::invokeMethod(
                qApp,
                [name, isLoaded] {
                    KPluginInfoCollector::collectRunInfoByPluginName(name, "klibraries", isLoaded);
                },
                Qt::QueuedConnection);
        });
        setOrganizationDomain(corvane::MakerDomain);
        setOrganizationName(Maker);
        d->productName = productName;
        setApplicationVersion(version.isEmpty() ? krt::info::version() : version);
        setApplicationName(applicationName);
        nameLauncher();
        trustProductServers();
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:Sandbox:Exec");
        corvane::GetSandboxController()->exec(productName, applicationName);
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:configCenterLoader_dcInfoc");
        new KConfigCenterSdkLoader(this);
        d->dcInfo = new KDcInfoC(this);
        connect(d->dcInfo, &KDcInfoC::addOnLoaded, d->dcInfo,
                &KPluginInfoCollector::collectRunInfoByModuleName, Qt::DirectConnection);
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:Sandbox:EnableBroker");
        corvane::GetSandboxController()->enableBroker();
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:KAsync:create");
        installMainApartment(mainApartment());
    }
    corvane::registerDomainCapabilities();
    corvane::registerOnlineFileTypes();
    corvane::registerAppRules();
    if (!noDomainMgr) {
        const krt::PerfStepSpan span("KCoreApplication:domainMgr");
        getDomainMgr();
    }
    setAttribute(Qt::AA_DontCreateNativeWidgetSiblings);
    setAttribute(Qt::AA_UseHighDpiPixmaps); // icons are sharp on scaled screens
    {
        const krt::PerfStepSpan span("KCoreApplication:dnshk:EnableDetour");
        _kdnshk_EnableDetour();
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:cacheFileMgr_kicWrapper");
        d->cacheFileManager = new KCacheFileManager(this);
        d->threadTiming = new KThreadTiming(this);
        d->kicWrapper = new KicWrapper(this);
    }
    {
        // After the milestone that the plug-in manager waits for.
        const krt::PerfStepSpan span("KCoreApplication:pluginMgr");
        KPluginManager::createPluginMgrInstance(true);
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:accountSDK");
        // Initialised here, because other threads look up who is signed in and can't initialise it.
        d->accountSdk = std::make_unique<kacctoutsdk::KAccountSdkProxy>();
        auto* const account = d->accountSdk.get();
        connect(account, &kacctoutsdk::KAccountSdkProxy::addOnRunningChanged, account,
                [account](bool isRunning) { offerAccountToPages(*account, isRunning); });
        d->accountSdk->init();
    }
    _disableQuickTextSel();
    _syncDisableGlobalInfoCollectSwitch();
    setStartDragDistance(StartDragDistance);
    {
        const krt::PerfStepSpan span("KCoreApplication:onlineIconLoader");
        d->onlineIconLoader = new KAppIconLoader(this);
    }
    {
        // After the account service and the milestone that it waits for.
        const krt::PerfStepSpan span("KCoreApplication:tessel");
        d->tessel = new KTessel(this);
        corvane::registerRemoteRules();
        if (krt::kcmc::support("Onlineparams"))
            corvane::followOnlineParameters(this);
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:Sandbox:UpdateSwitch");
        corvane::GetSandboxController()->updateSwitch();
        connect(this, &QCoreApplication::aboutToQuit, this,
                [] { corvane::GetSandboxController()->shutdown(); });
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:cloudFuncCfg");
        d->cloudFunctions = new CloudFuncCfg::KCloudFuncCfg(this);
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:dcSvrProxy");
        d->documentCentre = new KdcSvrProxy(this);
        corvane::registerCloudRules();
    }
    {
        const krt::PerfStepSpan span("KCoreApplication::KEntCloudConfigLoader");
        if (hasEnterpriseConfiguration())
            new KEntCloudConfigLoader(this);
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:pEntryControlLoader");
        if (krt::kcmc::support("EntryControlEnable"))
            new KEntryControlLoader(this);
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:hostSysInfoUtils");
        d->hostSysInfoUtils = new KHostSysInfoUtils(this);
    }
    {
        const krt::PerfStepSpan span("KCoreApplication:koperationstrategyproxy");
        d->operationStrategy = new KMakeOperationStrategyProxy(this);
    }
    if (krt::kcc::value("safecheck/report/enabled").toBool())
        d->safeCheckSubscription =
            krt::ksafe::KProcess::subscribeSafeCheckNotify(corvane::reportSafeCheckResult, nullptr);
}

KCoreApplication::~KCoreApplication()
{
    corvane::setProgramStage(corvane::ProgramStage::Ending);
    krt::ksafe::KProcess::unsubscribeSafeCheckNotify(d->safeCheckSubscription);
    // Called here because nothing else ends it if the event loop never ran.
    if (platform::isLoadedInThisProcess(FeaturesLibrary)) {
        const LibraryFunction<decltype(corvane_destroyJSCore)> destroy{FeaturesLibrary,
                                                                       "corvane_destroyJSCore"};
        destroy();
    }
    corvane::removeDnsHook();
    // If the event loop never ran, aboutToQuit() wasn't emitted.
    corvane::GetSandboxController()->shutdown();
    if (KPluginManager* const plugins = getPluginMgr())
        plugins->term();
    stopAsyncScheduler();
    // Background tasks may still use the services and this object, so its data is deleted last.
    corvane::KThreadPool::globalInstance()->waitForDone();
    stopBackgroundApartments();
    // The last tasks may have started others.
    corvane::KThreadPool::globalInstance()->waitForDone();
    // No event loop follows that would delete tasks that have completed meanwhile.
    if (!corvane::areThreadsLeft())
        sendPostedEvents(nullptr, QEvent::DeferredDelete);
    d->dcInfo->stop();
    if (!corvane::areThreadsLeft())
        delete std::exchange(d->dcInfo, nullptr);
    krt::clear();
    krt::kcc::clearService();
    if (corvane::areThreadsLeft()) {
        // Threads that remain may still use the services, which are then never deleted.
        const QObjectList services = children();
        for (QObject* service : services)
            service->setParent(nullptr);
        return;
    }
    // Released first, so that objects that are notified of its end get null.
    delete d->accountSdk.release();
    if (d->asyncScheduler)
        d->asyncScheduler->setParent(this);
    delete d;
}

IKdcSvrProxy* KCoreApplication::kdcService()
{
    return d->documentCentre;
}

corvane::KAsyncScheduler* KCoreApplication::asyncScheduler()
{
    const std::lock_guard lock(d->asyncSchedulerMutex);
    if (!d->asyncScheduler) {
        // Moved to this object's thread, whichever thread calls first. Other threads can't set its parent.
        auto* const scheduler = new corvane::KAsyncScheduler;
        scheduler->moveToThread(thread());
        scheduler->startAsGlobalOne();
        d->asyncScheduler = scheduler;
    }
    return d->asyncScheduler;
}

void KCoreApplication::stopAsyncScheduler()
{
    std::unique_lock lock(d->asyncSchedulerMutex);
    corvane::KAsyncScheduler* const scheduler = d->asyncScheduler;
    lock.unlock();
    if (scheduler)
        scheduler->stop();
}

KPluginManager* KCoreApplication::getPluginMgr() const
{
    return KPluginManager::getInstance();
}

KDcInfoC* KCoreApplication::getDcInfo() const
{
    return d->dcInfo;
}

KAppMgr* KCoreApplication::getAppMgr() const
{
    return KAppMgr::getInstance();
}

KTessel* KCoreApplication::getTessel() const
{
    return d->tessel;
}

CloudFuncCfg::IKCloudFuncCfg* KCoreApplication::cloudFuncCfgPtr() const
{
    return d->cloudFunctions;
}

KicWrapper* KCoreApplication::getKicWrapper() const
{
    return d->kicWrapper;
}

KOperationStrategyProxy* KCoreApplication::operationStrategyProxy()
{
    return d->operationStrategy;
}

KDomainMgr* KCoreApplication::getDomainMgr()
{
    const std::lock_guard lock(d->domainMgrMutex);
    if (!d->domainMgr)
        d->domainMgr = std::make_unique<KDomainMgr>();
    return d->domainMgr.get();
}

KDomainMgr* KCoreApplication::getPurchaseDomainMgr()
{
    const std::lock_guard lock(d->domainMgrMutex);
    if (!d->purchaseDomainMgr && krt::kcmc::boolValue("CommercialCategory", "isQeVersion")) {
        d->purchaseDomainMgr = std::make_unique<KDomainMgr>(
            ":/domain/domain_purchase_qe", krt::kcmc::value("PaymentUrls", "PurchaseDomainCfg"), nullptr);
        d->purchaseDomainMgr->updateDomain(true, false);
    }
    return d->purchaseDomainMgr.get();
}

KCoreJsApiClient* KCoreApplication::GetJsApiClient()
{
    static const LibraryFunction<decltype(corvane_createJsApiClient)> create{FeaturesLibrary,
                                                                             "corvane_createJsApiClient"};
    if (!d->jsApiClient)
        d->jsApiClient = create(this);
    return d->jsApiClient;
}

KCoreJsApiClient* KCoreApplication::GetComponentJsApiClient(const QString&)
{
    return GetJsApiClient();
}

kacctoutsdk::KAccountSdkProxy* KCoreApplication::getAccountSDK()
{
    kacctoutsdk::KAccountSdkProxy* const sdk = d->accountSdk.get();
    if (sdk && !sdk->isInit() && QThread::currentThread() == thread())
        sdk->init();
    return sdk;
}

KOnlineFileConfigMgr* KCoreApplication::onlineFileConfigMgr()
{
    static const bool isOn =
        krt::product::getFuncSwitchState("supportOnlineFileConfig", true, krt::product::KRTRegInfo());
    if (!isOn)
        return nullptr;
    const std::lock_guard lock(d->onlineFileMutex);
    if (!d->onlineFileConfig)
        d->onlineFileConfig = new KOnlineFileConfigMgr(this);
    return d->onlineFileConfig;
}

KFeedbackDlgMgr* KCoreApplication::feedbackDlgMgr() const
{
    if (!d->feedback && krt::kcmc::support("FeedbackDlgMgr"))
        d->feedback = std::make_shared<KFeedbackDlgMgr>();
    return d->feedback.get();
}

KCopilotProxy* KCoreApplication::copilotProxy()
{
    if (!d->copilotProxy)
        d->copilotProxy = new KCopilotProxy(this);
    return d->copilotProxy;
}

KCopilotManager* KCoreApplication::getCopilotManager(const QString&)
{
    return copilotProxy()->loadCopilotManager();
}

KCopilotEntryManager* KCoreApplication::getCopilotEntryManager(const QString&)
{
    return copilotProxy()->loadCopilotEntryManager();
}

static void tellDnsPlugin()
{
    const KPluginManager* const plugins = KPluginManager::getInstance();
    QString folder;
    if (plugins && plugins->loaded() && kpluginconfig::hasPlugin("kdns", folder, QString()))
        KxBestDnsBindHelper::Instance()->setPluginFolder(folder);
}

void KCoreApplication::setupDnsHook()
{
    const krt::PerfMethodSpan span("KCoreApplication::setupDnsHook");
    if (!_isHttpDnsEnabled())
        return;
    KxBestDnsBindHelper::Instance()->start(
        "HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\Common\\hookdnsnew");
    const KPluginManager* const plugins = getPluginMgr();
    if (plugins && plugins->loaded())
        tellDnsPlugin();
    else if (plugins)
        connect(plugins, &KPluginManager::loadFinished, this, tellDnsPlugin);
}

// Returns whether the online parameters turn it on. Returns true only once per process.
bool KCoreApplication::_isHttpDnsEnabled()
{
    if (!krt::kcmc::support("Onlineparams"))
        return true;
    static bool hasSaidYes = false;
    QVariant value;
    if (hasSaidYes || !krt::onlineparams::getParam_extra("pc_httpdns", "valid", value))
        return false;
    hasSaidYes = isOn(value);
    return hasSaidYes;
}

void KCoreApplication::_disableQuickTextSel()
{
    const krt::PerfMethodSpan span("KCoreApplication::_disableQuickTextSel");
    if (QStyleHints* hints = styleHints())
        hints->setMouseQuickSelectionThreshold(0);
}

void KCoreApplication::_syncDisableGlobalInfoCollectSwitch()
{
    const krt::PerfMethodSpan span("KCoreApplication::_syncDisableGlobalInfoCollectSwitch");
    corvane::applyCollectionRules(*this);
}
