#include "services/cloud/KCloudSvrProxy.h"

#include "core/Capabilities.h"
#include "core/DataFolders.h"
#include "core/PluginFinder.h"
#include "core/ProgramStart.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/IpcExports.h"
#include "services/cloud/KCloudSvrProxyPrivate.h"
#include "services/cloud/KNebrikPluginMgr.h"
#include "services/cloud/messages/CloudMessages.h"
#include "services/remoteconfig/KNewCloudDocSwitch.h"
#include "services/security/KDigitalAssetsManager.h"
#include "services/security/KSecurityControlMgr.h"

#include <QMetaMethod>
#include <QVariant>

using namespace corvane;

bool KCloudSvrProxy::Private::isServedByDocumentCentre()
{
    return isSupported(DomainConfigurationV7);
}

IKdcSvrProxy* KCloudSvrProxy::Private::documentCentre()
{
    IKdcSvrProxy* const centre = corvane::documentCentre();
    if (centre && !hearsDocumentCentre) {
        const QObject* const events = centre->kdcIpcInstance();
        hearsDocumentCentre = events && QObject::connect(events, SIGNAL(signalLoginStatusChanged()), &q,
                                                         SIGNAL(loginStatusChanged()));
    }
    return centre;
}

KCloudSvrProxy::KCloudSvrProxy(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(*this))
{}

KCloudSvrProxy::~KCloudSvrProxy()
{
    if (d->isIpcInitialised)
        zarnipc::free();
}

// Reports changes of the account, which the service doesn't report before its first use.
void KCloudSvrProxy::connectNotify(const QMetaMethod& signal)
{
    if (signal == QMetaMethod::fromSignal(&KCloudSvrProxy::loginStatusChanged))
        d->followAccount();
}

void KCloudSvrProxy::initZarnIpc()
{
    // Set first, because the functions below call this one again.
    if (std::exchange(d->isIpcInitialised, true))
        return;
    d->keepAccount();
    d->followAccount();
    zarnipc::init(isPackagedApp());
    if (d->isServedByDocumentCentre())
        d->documentCentre();
    if (const QObject* const events = zarnipc::eventObject()) {
        connect(events, SIGNAL(LoginStatusChange()), this, SLOT(onZarnLoginStatusChanged()));
        connect(events, SIGNAL(signal_notify(QString)), this, SIGNAL(eventNotify(QString)));
        connect(events, SIGNAL(signal_notifySyncFileRootPathReady()), this,
                SLOT(slot_syncFileRootPathReady()));
        connect(events, SIGNAL(SocketDisConnected()), this, SLOT(onSocketDisconnected()));
        connect(events, SIGNAL(signal_vipInfoChanged(bool, QMap<QString, QString>)), this,
                SLOT(onVipInfoChanged(bool, QMap<QString, QString>)));
        // In this edition, a change of the account changes who is signed in to the cloud.
        const auto* const sdk = accountSdk();
        if (const QObject* const accounts = sdk ? sdk->getInternealSdk() : nullptr;
            accounts && krt::kcmc::boolValue("CommercialCategory", "isQeVersion"))
            connect(accounts, SIGNAL(currentAccountChanged()), events, SIGNAL(LoginStatusChange()));
    }
    Q_EMIT zarnInited();

    if (const KThreadTiming* const start = corvane::comingStart())
        connect(start, &KThreadTiming::threadTiming, this, &KCloudSvrProxy::onCloudSvrThreadTiming,
                Qt::QueuedConnection);
    else
        initAccount();
    onZarnLoginStatusChanged();
}

void KCloudSvrProxy::onCloudSvrThreadTiming()
{
    initAccount();
}

void KCloudSvrProxy::initAccount()
{
    if (std::exchange(d->isAccountInitialised, true))
        return;
    kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    if (sdk && sdk->isEnable("zarnipc"))
        KxLoggerLite::writeInfo(
            "corvane", QString("KCloudSvrProxy::initAccount bResult=%1").arg(zarnipc::initAccount()));
    else
        KxLoggerLite::writeInfo("corvane", "KCloudSvrProxy::initAccount kaccountsdk is disabled");
    if (kacctoutsdk::IAccountInfoHub* const hub = d->accountHub())
        hub->registerAccountInfoProvider("KCloudSvrProxy", this, [this] { return d->accountInfoMap(); });
}

QObject* KCloudSvrProxy::zarnEventObject()
{
    initZarnIpc();
    return zarnipc::eventObject();
}

IKNewCloudDocSwitch* KCloudSvrProxy::getNewCloudDocSwitch()
{
    if (!d->newDocuments)
        d->newDocuments = std::make_shared<KNewCloudDocSwitch>();
    return d->newDocuments.get();
}

kdam::IKDigitalAssetsManager* KCloudSvrProxy::getDigitalAssetsManager()
{
    if (!d->digitalAssets)
        d->digitalAssets = std::make_unique<kdam::KDigitalAssetsManager>();
    return d->digitalAssets.get();
}

IKSecurityControlMgr* KCloudSvrProxy::getSecurityControlMgr()
{
    if (!d->securityControl)
        d->securityControl = new KSecurityControlMgr(this);
    return d->securityControl;
}

cloudadapter::IKCloudAdapter* KCloudSvrProxy::getCloudAdapterHandler()
{
    if (!d->otherDrives)
        d->otherDrives = std::make_unique<KCloudAdapterProxy>();
    return d->otherDrives->callHandler();
}

void KCloudSvrProxy::onSocketDisconnected()
{
    notify("disconnected", {}, {});
}

void KCloudSvrProxy::onVipInfoChanged(bool isCompany, const QMap<QString, QString>& information)
{
    QVariantMap values;
    for (auto value = information.cbegin(); value != information.cend(); ++value)
        values.insert(value.key(), value.value());
    if (isCompany) {
        Q_EMIT sigCorpVipInfoChanged(values);
        return;
    }
    Q_EMIT sigVipInfoChanged(values);
    Q_EMIT signal_vipInfoChanged(information);
}

bool KCloudSvrProxy::startDiagnosis(int type, const QString& source, int& kind, const QString& title)
{
    if (corvane::pluginFinder().isLoaded("kdiagnostictools"))
        return launchDiagnosticTools({{"source", source}});
    return KNebrikPluginMgr::instance().startDiagnosis(type, source, kind, title);
}

void KCloudSvrProxy::notify(const QString& event, const QVariant& first, const QVariant& second)
{
    if (event == "initFinished")
        Q_EMIT initFinished();
    else if (event == "userInfoChange" && first.isValid())
        Q_EMIT userInfoChange(first.toInt(), second.toInt());
    else if (event == "logincancel")
        Q_EMIT logincancel();
    else if (event == "disconnected")
        Q_EMIT disconnected();
    else if (event == "broadcast")
        Q_EMIT sigBroadCast(first.toString());
}

bool KCloudSvrProxy::notifyCommand(const QString&, const QString&, const QObject*)
{
    return false;
}

void KCloudSvrProxy::goToAccountSecurity() {}
void KCloudSvrProxy::jsonParseFromCmd(const QString&) {}
void KCloudSvrProxy::openNewDocsEntryFromJS(const QString&) {}
void KCloudSvrProxy::openUrlInClient(const QString&) {}
void KCloudSvrProxy::showFile(const QString&) {}
void KCloudSvrProxy::showPayWindow(const QString&, const QString&, bool, QWidget*) {}
void KCloudSvrProxy::showPayWindowAsync(const QString&, const QString&, bool, QWidget*) {}

#include "moc_KCloudSvrProxy.cpp"
