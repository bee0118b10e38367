#include "services/account/KAccountSdkProxy.h"

#include "core/Launching.h"
#include "core/UsageEvents.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/KAccountSdkProxyPrivate.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

#include <QCoreApplication>
#include <QMetaMethod>

namespace kacctoutsdk {

namespace {

constexpr char OwnName[] = "KAccountSdkProxy";

// Returns a method of the add-on's object by its signature. If it doesn't exist, invoking the result does
// nothing.
QMetaMethod methodOf(const QObject* sdkObject, const char* signature)
{
    const QMetaObject* const type = sdkObject ? sdkObject->metaObject() : nullptr;
    return type ? type->method(type->indexOfMethod(signature)) : QMetaMethod();
}

void insertWhereMissing(QVariantMap& parameters, const QString& name, const QVariant& value)
{
    if (parameters.value(name).isNull())
        parameters.insert(name, value);
}

QVariantMap withApplicationName(QVariantMap parameters)
{
    insertWhereMissing(parameters, "appName", QCoreApplication::applicationName());
    return parameters;
}

} // namespace

KAccountSdkProxy::KAccountSdkProxy(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(*this))
{
    // Registered because signals pass these types between threads.
    qRegisterMetaType<AccountEventType>("kacctoutsdk::AccountEventType");
    qRegisterMetaType<AccountDataType>("kacctoutsdk::AccountDataType");
    qRegisterMetaType<QList<PrivilegeChangeInfo>>("QList<kacctoutsdk::PrivilegeChangeInfo>");
}

KAccountSdkProxy::~KAccountSdkProxy()
{
    uninit();
}

IAccount* KAccountSdkProxy::getAccount(const QString& name) const
{
    IAccountSdk* const sdk = d->sdk;
    return sdk ? sdk->getAccount(name) : nullptr;
}

IAccountService* KAccountSdkProxy::getAccountService() const
{
    IAccountSdk* const sdk = d->sdk;
    return sdk ? sdk->getAccountService() : nullptr;
}

QObject* KAccountSdkProxy::getInternealSdk() const
{
    IAccountSdk* const sdk = d->sdk;
    return sdk ? sdk->getInternalSdk() : nullptr;
}

IAuthProvider* KAccountSdkProxy::getAuthProvider() const
{
    return d->authProvider();
}

bool KAccountSdkProxy::isEnable(const QString& feature) const
{
    IAccountSdk* const sdk = d->sdk;
    return sdk && sdk->isEnable(feature);
}

bool KAccountSdkProxy::isSwitching()
{
    IAccountSdk* const sdk = d->sdk;
    return sdk && sdk->isSwitching();
}

bool KAccountSdkProxy::isNeedAutoLogin()
{
    IAccountSdk* const sdk = d->sdk;
    return sdk && sdk->isNeedAutoLogin();
}

QVariant KAccountSdkProxy::query(const QString& name, const QVariant& defaultValue)
{
    IAccountSdk* const sdk = d->sdk;
    return sdk ? sdk->query(name, defaultValue) : defaultValue;
}

QVariant KAccountSdkProxy::getAccountProperty(const QString& name, const QVariant& defaultValue) const
{
    const QObject* const sdkObject = getInternealSdk();
    const QVariant value = sdkObject ? sdkObject->property(name.toUtf8()) : QVariant();
    return value.isNull() ? defaultValue : value;
}

bool KAccountSdkProxy::setAccountProperty(const QString& name, const QVariant& value)
{
    QObject* const sdkObject = getInternealSdk();
    return sdkObject && sdkObject->setProperty(name.toUtf8(), value);
}

bool KAccountSdkProxy::login(const QVariantMap& parameters)
{
    IAccountSdk* const sdk = d->sdk;
    if (!sdk)
        return false;
    QVariantMap completed = withApplicationName(parameters);
    insertWhereMissing(completed, "src", {});
    insertWhereMissing(completed, "triggerDotSwitch", true);
    const bool isTakenUp = sdk->login(completed);
    if (const KCloudSvrProxy* const cloud = corvane::cloudService()) {
        const QVariant own = completed.value("bSupportZarnCheck");
        if ((own.isNull() ? cloud->property("supportZarnCheck") : own).toBool()) {
            Q_EMIT startZarnCheck(true);
            writeInfo("kaccountsdk", "KAccountSdkProxy::login emit startZarnCheck!");
        }
    }
    return isTakenUp;
}

bool KAccountSdkProxy::logout(const QVariantMap& parameters)
{
    IAccountSdk* const sdk = d->sdk;
    return sdk && sdk->logout(withApplicationName(parameters));
}

QString KAccountSdkProxy::generateConfirmId()
{
    QObject* const sdkObject = getInternealSdk();
    QString id;
    methodOf(sdkObject, "generateConfirmId()")
        .invoke(sdkObject, Qt::DirectConnection, Q_RETURN_ARG(QString, id));
    return id;
}

void KAccountSdkProxy::confirmLoginSuccess(const QString& id)
{
    QObject* const sdkObject = getInternealSdk();
    methodOf(sdkObject, "confirmLoginSuccess(QString)").invoke(sdkObject, Q_ARG(QString, id));
}

QVariantMap KAccountSdkProxy::getLastLoginParams()
{
    QObject* const sdkObject = getInternealSdk();
    QVariantMap parameters;
    methodOf(sdkObject, "getLastLoginParams()").invoke(sdkObject, Q_RETURN_ARG(QVariantMap, parameters));
    return parameters;
}

QVariantMap KAccountSdkProxy::fetchLogoutClearInfos(const QString& name)
{
    QObject* const sdkObject = getInternealSdk();
    QVariantMap information;
    methodOf(sdkObject, "fetchLogoutClearInfos(QString)")
        .invoke(sdkObject, Q_RETURN_ARG(QVariantMap, information), Q_ARG(QString, name));
    return information;
}

bool KAccountSdkProxy::sign(const QVariantMap& values, QVariantMap& signedValues)
{
    IAccountSdk* const sdk = d->sdk;
    return sdk && sdk->sign(values, signedValues);
}

bool KAccountSdkProxy::openUrl(const QString& url, QPointer<QObject> context,
                               IWebAuthService::OpenCallback callback)
{
    IAccount* const account = getAccount({});
    IAccountService* const service = account && account->isAvailable() ? getAccountService() : nullptr;
    IWebAuthService* const webService = service ? service->webAuthService() : nullptr;
    if (webService && webService->openUrl(url, std::move(context), std::move(callback)))
        return true;
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (cloud)
        cloud->openAutoLoginUrl(url);
    return cloud;
}

bool KAccountSdkProxy::checkAndShowBlockPayDlg()
{
    QObject* const sdkObject = getInternealSdk();
    bool isBlocked = false;
    methodOf(sdkObject, "checkAndShowBlockDlg()")
        .invoke(sdkObject, Qt::DirectConnection, Q_RETURN_ARG(bool, isBlocked));
    return isBlocked;
}

bool KAccountSdkProxy::canOpenUnifyVipDlg() const
{
    return krt::kcmc::support("AccountSDK");
}

bool KAccountSdkProxy::upgradeMember(const QVariantMap& parameters)
{
    QObject* const sdkObject = getInternealSdk();
    bool isOpened = false;
    methodOf(sdkObject, "upgradeMember(QVariantMap)")
        .invoke(sdkObject, Q_RETURN_ARG(bool, isOpened), Q_ARG(QVariantMap, withApplicationName(parameters)));
    return isOpened;
}

bool KAccountSdkProxy::connectToLoginInfoChanged(const QString&, const QObject* receiver, const char* method)
{
    return connect(this, SIGNAL(currentAccountChanged()), receiver, method);
}

bool KAccountSdkProxy::connectToMemberInfoChanged(const QString&, const QObject* receiver, const char* method)
{
    return connect(this, SIGNAL(memberInfoChanged()), receiver, method);
}

bool KAccountSdkProxy::connectToOffline(const QString&, const QObject* receiver, const char* method)
{
    return connect(this, SIGNAL(accountOffline()), receiver, method);
}

bool KAccountSdkProxy::connectToOnline(const QString&, const QObject* receiver, const char* method)
{
    return connect(this, SIGNAL(accountOnline()), receiver, method);
}

bool KAccountSdkProxy::connectToUnreadMessageInfoChanged(const QString&, const QObject* receiver,
                                                         const char* method)
{
    return connect(this, SIGNAL(unreadMessageInfoChanged()), receiver, method);
}

bool KAccountSdkProxy::connectToUserInfoChanged(const QString&, const QObject* receiver, const char* method)
{
    return connect(this, SIGNAL(userInfoChanged()), receiver, method) &&
           connect(this, SIGNAL(companyInfoChanged()), receiver, method);
}

bool KAccountSdkProxy::connectToVistorModeChanged(const QString&, const QObject* receiver, const char* method)
{
    return connect(this, SIGNAL(vistorModeChanged(bool)), receiver, method);
}

void KAccountSdkProxy::postGeneralEvent(const QString& name, const QMap<QString, QString>& values, int oneIn)
{
    corvane::UsageValues usage;
    for (auto value = values.cbegin(); value != values.cend(); ++value)
        usage.insert(value.key(), value.value());
    corvane::postUsageEvent(name, usage, oneIn);
}

void KAccountSdkProxy::writeInfo(const QString& tag, const QString& message)
{
    KxLoggerLite::writeInfo(tag.toUtf8(), message);
}

void KAccountSdkProxy::writeWarning(const QString& tag, const QString& message)
{
    KxLoggerLite::writeWarning(tag.toUtf8(), message);
}

void KAccountSdkProxy::writeError(const QString& tag, const QString& message)
{
    KxLoggerLite::writeError(tag.toUtf8(), message);
}

void KAccountSdkProxy::onCurrentAccountChanged()
{
    IAccountService* const service = getAccountService();
    if (IAccountInfoHub* const hub = service ? service->accountInfoHub() : nullptr)
        hub->updateAccountInfo(OwnName, this, getAccountInfoMap());
    Q_EMIT currentAccountChanged();
}

void KAccountSdkProxy::onSdkInitFinished()
{
    IAccountService* const service = getAccountService();
    if (!service)
        return;
    writeInfo(OwnName, "KAccountSdkProxy::onSdkInitFinished");
    if (IAccountInfoHub* const hub = service->accountInfoHub())
        hub->registerAccountInfoProvider(OwnName, this, [this] { return getAccountInfoMap(); });
}

void KAccountSdkProxy::onAccountEventNotify(kacctoutsdk::AccountEventType type, const QVariant& value)
{
    if (type == AET_OpenVipAutoLoginUrl) {
        KCloudSvrProxy* const cloud = corvane::cloudService();
        if (cloud && cloud->isLogined()) {
            writeInfo("kaccountsdk", "KAccountSdkProxy::onAccountEventNotify AET_OpenVipAutoLoginUrl goto "
                                     "cloudsvr openVipAutoLoginUrl!");
            cloud->asyncCall("openVipAutoLoginUrl", {value.toString()}, nullptr, {});
            return;
        }
        writeInfo("kaccountsdk",
                  "KAccountSdkProxy::onAccountEventNotify AET_OpenVipAutoLoginUrl goto open url");
        corvane::gotoUri(value.toString());
        return;
    }
    if (type == AET_ProxySettingChanged)
        Q_EMIT proxySettingChanged();
    Q_EMIT accountEventNotify(type, value);
}

void KAccountSdkProxy::onNetworkStatusChanged()
{
    const KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return;
    if (cloud->isZarnOfflineMode())
        Q_EMIT accountOffline();
    else
        Q_EMIT accountOnline();
}

void KAccountSdkProxy::onDomainConfigUpdated()
{
    const KDomainMgr* const domains = corvane::domainMgr();
    if (!domains)
        return;
    const QVariantMap urls{{"account", domains->getAccountUrl()}, {"vipapi", domains->getVipApiUrl()}};
    Q_EMIT configUpdated({{"domainUrl", urls}, {"intranetVersion", Private::intranetVersion()}});
}

// Returns the session only to the add-on, which knows it anyway.
QVariantMap KAccountSdkProxy::getAccountInfoMap() const
{
    IAccount* const account = getAccount({});
    if (!account)
        return {};
    return {{"userId", account->userId()},
            {"vekSid", account->sessionInfo().sessionId},
            {"isMultiAccount", account->isMultiAccount()},
            {"isCompanyAccount", account->baseInfo().isCompanyAccount}};
}

} // namespace kacctoutsdk

#include "moc_KAccountSdkProxy.cpp"
