#include "core/Capabilities.h"
#include "core/KCoreApplication.h"
#include "core/KLibraries.h"
#include "core/PluginFinder.h"
#include "core/ProgramStart.h"
#include "platform/LibraryFunction.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "platform/krt/product.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/account/KAccountSdkProxyPrivate.h"
#include "services/account/KAuthProvider.h"
#include "services/account/KDomainMgrProxy.h"
#include "services/account/LateValue.h"
#include "services/account/cookies/KAuthProviderQe.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "services/telemetry/KxUserAgentUtil.h"

#include <QFileInfo>
#include <QSysInfo>

namespace kacctoutsdk {

namespace {

constexpr char AddOnName[] = "kaccountsdk";
constexpr char PluginName[] = "kzarnaccountsdk";

// The add-on's signals that are emitted again without changes.
const char* const ForwardedSignals[] = {
    SIGNAL(loginInfoChanged()),
    SIGNAL(userInfoChanged()),
    SIGNAL(memberInfoChanged()),
    SIGNAL(companyInfoChanged()),
    SIGNAL(companyServiceSpaceInfoChanged()),
    SIGNAL(accountListInfoChanged()),
    SIGNAL(operationInfoChanged()),
    SIGNAL(accountInfoReady()),
    SIGNAL(userSettingInfoChanged()),
    SIGNAL(unreadMessageInfoChanged()),
    SIGNAL(vistorModeChanged(bool)),
    SIGNAL(deviceInfoChanged()),
    SIGNAL(authInfoChanged()),
    SIGNAL(aboutToQuit()),
    SIGNAL(privilegeInfoChanged()),
    SIGNAL(privilegeStatusChanged(int)),
    SIGNAL(merchandiseInfoChanged()),
    SIGNAL(privilegeInfoChangedWithDetail(QList<kacctoutsdk::PrivilegeChangeInfo>,
                                          QList<kacctoutsdk::PrivilegeChangeInfo>)),
    SIGNAL(privilegeInfoReady()),
};

// Returns the path of the add-on in a plug-in's folder, or an empty string if there is none.
QString addOnIn(const QString& folder)
{
    const QString path = folder + krt::dirs::separator() + krt::getLibFileName(AddOnName);
    return !folder.isEmpty() && QFileInfo::exists(path) ? path : QString();
}

QString userLanguage()
{
    return krt::i18n::userLanguages(true).value(0, krt::i18n::defautLanguage());
}

QVariantMap accountDomain()
{
    const KDomainMgr* const domains = corvane::domainMgr();
    return {{"account", domains ? domains->getAccountUrl() : QString()}};
}

// Has the configuration read, and updated by the servers, even if nothing in the program needs an address.
void readDomainsAfterStart(const KDomainMgr& domains)
{
    const auto read = [&domains] { domains.getAccountUrl(); };
    if (const KThreadTiming* const start = corvane::comingStart())
        QObject::connect(start, &KThreadTiming::threadTiming, &domains, read);
    else
        read();
}

template<typename Function>
Function function(KAccountSdkProxy& proxy, const char* name)
{
    return reinterpret_cast<Function>(proxy.resolve(name));
}

} // namespace

bool KAccountSdkProxy::init()
{
    const std::lock_guard lock(d->initMutex);
    // Set before the steps below, because they get this object from the application and mustn't initialise it
    // again.
    if (d->isInitialised.exchange(true))
        return false;
    d->initAccountSdk();
    d->initAuthProvider();
    d->initDomainService();
    d->initNetworkCheck();
    return true;
}

bool KAccountSdkProxy::isInit() const
{
    return d->isInitialised;
}

void KAccountSdkProxy::uninit()
{
    const std::lock_guard lock(d->initMutex);
    if (!d->isInitialised)
        return;
    d->stopAccountSdk();
    // Set afterwards, so that objects that use this one during the shutdown don't initialise it again.
    d->isInitialised = false;
}

QFunctionPointer KAccountSdkProxy::resolve(const char* symbol)
{
    return d->library ? d->library->resolve(symbol) : nullptr;
}

// Loads the add-on. The downloaded copy has precedence over the one that was installed with the suite.
void KAccountSdkProxy::Private::loadAddOn(QString& error)
{
    // Has a newer version downloaded for the next start.
    corvane::pluginFinder().whenListed(&q, [] { corvane::pluginFinder().load(PluginName); });
    const QString newest = addOnIn(corvane::pluginFinder().folder(PluginName));
    const QString installed = addOnIn(krt::pluginconfig::getPluginPath(PluginName));
    const QString besideLibraries = krt::dirs::frameworks(krt::getLibFileName(AddOnName));
    for (const QString& path : {newest, installed, besideLibraries}) {
        if (!library)
            library = KLibraries::holdFile(path, &error);
    }
}

bool KAccountSdkProxy::Private::fail(const QString& what) const
{
    q.writeWarning("KAccountSdkProxy", "KAccountSdkProxy::initAccountSdk " + what);
    return false;
}

bool KAccountSdkProxy::Private::initAccountSdk()
{
    {
        const krt::PerfStepSpan span("KAccountSdkProxy:initAccountSdk_libLoad");
        QString error;
        if (!library)
            loadAddOn(error);
        if (!library)
            return fail(QString("load sdk failed, filePath=%1, errorString=%2")
                            .arg(krt::dirs::frameworks(krt::getLibFileName(AddOnName)), error));
    }
    IAccountSdk* started = nullptr;
    if (!startAddOn(started)) {
        // A partly initialised add-on mustn't be used.
        stopAccountSdk();
        return false;
    }
    sdk = started;
    Q_EMIT q.addOnRunningChanged(true);
    q.writeInfo("KAccountSdkProxy", "KAccountSdkProxy::initAccountSdk finised!");
    return true;
}

bool KAccountSdkProxy::Private::startAddOn(IAccountSdk*& started)
{
    {
        const krt::PerfStepSpan span("KAccountSdkProxy:initAccountSdk_libInit");
        const auto begin = function<decltype(&InitAccountInterface)>(q, "InitAccountInterface");
        if (!begin || !begin())
            return fail("InitAccountInterface failed!");
    }
    const auto getInterface = function<decltype(&GetAccountInterface)>(q, "GetAccountInterface");
    if (!getInterface || !getInterface(&started) || !started)
        return fail("GetAccountInterface failed!");
    sdkObject = started->getInternalSdk();
    if (!connectSdk())
        return false;
    const krt::PerfStepSpan span("KAccountSdkProxy:initAccountSdk_sdkInit");
    return started->init(environment(), &q) || fail("doInit failed!");
}

bool KAccountSdkProxy::Private::connectSdk()
{
    if (!sdkObject)
        return fail("getInternalSdk failed!");
    if (KDomainMgr* const domains = corvane::domainMgr()) {
        connect(domains, &KDomainMgr::configUpdated, &q, &KAccountSdkProxy::onDomainConfigUpdated,
                Qt::UniqueConnection);
        readDomainsAfterStart(*domains);
    }

    // Connected by name because only the add-on knows its object's class. Failures are logged, since nothing
    // else would reveal them.
    bool isComplete = true;
    const auto join = [&](const QObject* from, const char* signal, const QObject* to, const char* method,
                          Qt::ConnectionType type = Qt::AutoConnection) {
        if (!connect(from, signal, to, method, type))
            isComplete = fail(QString("the account add-on lacks a signal or slot for %1").arg(signal + 1));
    };
    join(&q, SIGNAL(configUpdated(QVariantMap)), sdkObject, SLOT(onDomainConfigUpdated(QVariantMap)));
    join(sdkObject, SIGNAL(currentAccountChanged()), &q, SLOT(onCurrentAccountChanged()));
    for (const char* const signal : ForwardedSignals)
        join(sdkObject, signal, &q, signal);
    join(sdkObject, SIGNAL(accountEventNotify(kacctoutsdk::AccountEventType, QVariant)), &q,
         SLOT(onAccountEventNotify(kacctoutsdk::AccountEventType, QVariant)));
    join(sdkObject, SIGNAL(initFinished()), &q, SLOT(onSdkInitFinished()), Qt::QueuedConnection);
    return isComplete;
}

void KAccountSdkProxy::Private::stopAccountSdk()
{
    if (sdkAuthProvider)
        sdkAuthProvider->stop();
    Q_EMIT q.addOnRunningChanged(false);
    sdk = nullptr;
    // The library stays loaded, because other threads may still be running its code.
    if (const auto end = function<decltype(&UninitAccountInterface)>(q, "UninitAccountInterface"))
        end();
    if (sdkObject) {
        sdkObject->disconnect(&q);
        q.disconnect(sdkObject);
    }
}

QVariantMap KAccountSdkProxy::Private::environment()
{
    return {
        {"language", late(userLanguage)},
        {"deviceId", late(KxUserAgentUtil::getHDID2)},
        {"domainUrl", late(accountDomain)},
        {"productVersion", late(KxUserAgentUtil::getVersion)},
        {"userAgent", late(KxUserAgentUtil::getUserAgent)},
        {"base64UserAgent", late(KxUserAgentUtil::getBase64UserAgent)},
        {"halvaneHome", krt::dirs::halvaneHome()},
        {"localHalvaneHome", krt::dirs::localHalvaneHome()},
        {"devicePlatform", late(QSysInfo::prettyProductName)},
        {"isHttpsSecurityBypass", krt::product::isHttpsSecurityBypass()},
        {"intranetVersion", late(intranetVersion)},
    };
}

QString KAccountSdkProxy::Private::intranetVersion()
{
    if (corvane::isSupported(corvane::IntranetOutsideItsVersion))
        return "new";
    return krt::kcmc::support("IntranetVersion") ? "old" : "false";
}

void KAccountSdkProxy::Private::initAuthProvider()
{
    if (sdkAuthProvider)
        sdkAuthProvider->start();
    else if (krt::kcmc::support("AccountSDK"))
        sdkAuthProvider = new KAuthProvider(q);
    else
        createsCookies = true;
}

IAuthProvider* KAccountSdkProxy::Private::authProvider()
{
    if (!createsCookies)
        return sdkAuthProvider;
    std::call_once(ownAuthProviderCreated, [this] {
        const LibraryFunction<decltype(corvane_createAuthProvider)> create{FeaturesLibrary,
                                                                           "corvane_createAuthProvider"};
        ownAuthProvider.reset(create());
    });
    return ownAuthProvider.get();
}

bool KAccountSdkProxy::Private::initDomainService()
{
    IAccountService* const service = q.getAccountService();
    IDomainServiceHost* const host =
        service && krt::kcmc::support("AccountDomainService") ? service->domainServiceHost() : nullptr;
    if (!host)
        return false;
    if (!domainMgrProxy)
        domainMgrProxy = new KDomainMgrProxy(&q);
    return host->setDomainMgrProxy(domainMgrProxy);
}

// Chooses the source of the network state when the program has started, because its cloud service isn't
// available before.
bool KAccountSdkProxy::Private::initNetworkCheck()
{
    const KCoreApplication* const application = corvane::application();
    const KThreadTiming* const timing = application ? application->getThreadTiming() : nullptr;
    if (!timing) {
        q.writeWarning("KAccountSdkProxy", "KAccountSdkProxy::init threadtiming is nullptr");
        return false;
    }
    if (timing->isThreadTimingFinished())
        q.chooseNetworkSource();
    else
        connect(timing, &KThreadTiming::threadTiming, &q, &KAccountSdkProxy::chooseNetworkSource,
                Qt::UniqueConnection);
    return true;
}

// The cloud service or the add-on reports whether the suite is online.
void KAccountSdkProxy::chooseNetworkSource()
{
    if (!d->sdk)
        return;
    const KCloudSvrProxy* const cloud = isEnable("NetworkDetectV2") ? corvane::cloudService() : nullptr;
    if (cloud) {
        writeWarning("KAccountSdkProxy", "KAccountSdkProxy::initNetworkCheck success");
        connect(cloud, &KCloudSvrProxy::zarnOffline, this, &KAccountSdkProxy::onNetworkStatusChanged,
                Qt::UniqueConnection);
        return;
    }
    writeWarning("KAccountSdkProxy", "KAccountSdkProxy::initNetworkCheck accountsdk network check");
    connect(d->sdkObject, SIGNAL(accountOnline()), this, SIGNAL(accountOnline()), Qt::UniqueConnection);
    connect(d->sdkObject, SIGNAL(accountOffline()), this, SIGNAL(accountOffline()), Qt::UniqueConnection);
}

} // namespace kacctoutsdk
