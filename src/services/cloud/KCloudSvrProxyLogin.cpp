#include "core/KCoreApplication.h"
#include "platform/desktop/TopLevelWindows.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/AccountRecord.h"
#include "services/cloud/IpcExports.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/KCloudSvrProxyPrivate.h"
#include "services/cloud/KIpcLoginInfo.h"
#include "services/cloud/KNebrikPluginMgr.h"
#include "services/cloud/KRpcResponse.h"
#include "services/cloud/LoginRecordFields.h"
#include "services/cloud/messages/CommandAddress.h"

#include <QJsonDocument>
#include <QJsonObject>

using namespace corvane;

namespace {

template<typename Record>
Record copyOf(const Record* record)
{
    return record ? *record : Record();
}

// Returns whether the records are equal, except for the settings folder, whose changes nobody needs to know.
bool isSame(const KZarnIpcLoginCache& one, const KZarnIpcLoginCache& other)
{
    KZarnIpcLoginCache compared = one;
    compared.settingRootPath = other.settingRootPath;
    return bytesOf(compared) == bytesOf(other);
}

// Returns "application_____source", which identifies sign-ins in reports.
QString loginSource(const QString& source)
{
    const QString application = QCoreApplication::applicationName();
    return application + "_____" + (source.isEmpty() ? application : source);
}

} // namespace

QString KCloudSvrProxy::getAdTypeString(AdType adType)
{
    switch (adType) {
    case MemberAd:
        return "member";
    case DriveAd:
        return "drive";
    case TempletAd:
        return "templet";
    case NormalAd:
        return "normal";
    case TeamAd:
        return "team";
    case DefaultAd:
        break;
    }
    return "default";
}

void KCloudSvrProxy::login(AdType adType, const QString& loginType, const QString& source)
{
    KxLoggerLite::writeInfo("kaccountsdk", "start login on the way of cloud service...");
    KNebrikPluginMgr::instance().loadNebrikPlugin();
    const kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    if (sdk && sdk->isEnable("cloudsvr")) {
        d->loginByAccountSdk(adType, loginType, source);
        return;
    }
    const QString type = loginType.isEmpty() ? QString() : '|' + CommandAddress::encoded(loginType);
    QStringList command{"mavzarn://type=openWebsite&jsStr=logintype:select" + type +
                            "|loginSrc:" + CommandAddress::encoded(loginSource(source)) +
                            "|appName:" + CommandAddress::encoded(QCoreApplication::applicationName()),
                        "adType=" + getAdTypeString(adType)};
    if (krt::KCommonSettings().value("EnableTriggerDot", true).toBool())
        command << "/triggerdot";
    cmdNotify(command.join(' '));
}

void KCloudSvrProxy::Private::loginByAccountSdk(AdType adType, const QString& loginType,
                                                const QString& source)
{
    q.initZarnIpc();
    if (!zarnipc::checkRunning()) {
        KxLoggerLite::writeInfo("corvane", "KCloudSvrProxy::loginByAccountSdk startZarnProcess");
        zarnipc::startProcess({}, false);
    }
    const QString text =
        loginType + "|loginSrc:" + loginSource(source) + "|appName:" + QCoreApplication::applicationName();
    KxLoggerLite::writeInfo("corvane", "KCloudSvrProxy::loginByAccountSdk=" + text);
    QVariantMap parameters{{"src", "cloudsvr"}, {"adType", int(adType)}, {"directSdk", true}};
    for (const QString& part : text.split('|')) {
        const int colon = part.indexOf(':');
        if (colon > 0 && colon + 1 < part.size())
            parameters[part.left(colon)] = part.mid(colon + 1);
    }
    accountSdk()->login(parameters);
}

void KCloudSvrProxy::loginEx(const QString& loginType)
{
    login(DefaultAd, loginType, {});
}

void KCloudSvrProxy::loginOtherCloud(const QString& source, const QString& serverType, const QString& entry)
{
    QString command = "mavzarn://type=loginOtherCloud&source=" + CommandAddress::encoded(source) +
                      "&svrtype=" + CommandAddress::encoded(serverType);
    if (!entry.isEmpty())
        command += "&entry=" + CommandAddress::encoded(entry);
    cmdNotify(command);
}

void KCloudSvrProxy::logout(const QString& argument)
{
    asyncCall("Logout", {argument}, nullptr, {});
}

void KCloudSvrProxy::openAutoLoginUrl(const QString& url)
{
    asyncCall("openRedirect", {url}, nullptr, {});
}

KZarnIpcLoginCache KCloudSvrProxy::Private::user() const
{
    const auto known = kept(login);
    return known ? *known : loginOf(currentAccount());
}

void KCloudSvrProxy::Private::keepAccount()
{
    const KZarnIpcLoginCache user = currentLogin();
    const KCompanyInfoCache usersCompany = companyOf(currentAccount());
    const QWriteLocker locker(&lock);
    isUsed = true;
    login = user;
    company = usersCompany;
}

void KCloudSvrProxy::Private::followAccount()
{
    if (const kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk())
        connect(sdk, &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, &q,
                &KCloudSvrProxy::onAccountChanged, Qt::UniqueConnection);
}

void KCloudSvrProxy::onAccountChanged()
{
    if (d->isIpcInitialised)
        onZarnLoginStatusChanged();
    else if (d->isServedByDocumentCentre() && currentAccount())
        d->documentCentre(); // reports a user who is signed in when it is first used, and later each change
    else if (!d->hearsDocumentCentre)
        Q_EMIT loginStatusChanged();
}

bool KCloudSvrProxy::isLogined()
{
    if (d->isServedByDocumentCentre()) {
        IKdcSvrProxy* const centre = d->documentCentre();
        return centre && centre->isLogined();
    }
    if (const auto known = d->kept(d->login))
        return known->isLogined;
    kacctoutsdk::IAccount* const account = currentAccount();
    return account && account->isLogined();
}

bool KCloudSvrProxy::isMultiAccount()
{
    return d->user().isMultiAccount;
}

bool KCloudSvrProxy::isCompanyAccountInMultiAccount()
{
    return d->user().isCompanyAccountInMultiAccount;
}

bool KCloudSvrProxy::isZarnOfflineMode() const
{
    const QReadLocker locker(&d->lock);
    return !d->login.isOnLine;
}

bool KCloudSvrProxy::isEnableForceLogin() const
{
    kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    return krt::kcmc::support("AccountSDKForceLogin") && sdk &&
           sdk->query("enableForceLogin", false).toBool();
}

bool KCloudSvrProxy::isVistorMode()
{
    kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    return krt::kcmc::support("AccountSDK") && sdk && sdk->query("isVistorMode", false).toBool();
}

bool KCloudSvrProxy::isLoginWinVisible()
{
    krt::KPluginsSettings settings;
    settings.beginGroup("officespace/loginwin");
    const auto value = [&settings](const char* name) { return settings.value(name, 0).toLongLong(); };
    return platform::isWindowVisible(quint64(value("loginwin")), quint64(value("loginwin_parent")),
                                     value("loginwin_pid"));
}

bool KCloudSvrProxy::checkZarnAutoLogin()
{
    const krt::PerfMethodSpan span("KCloudSvrProxy::checkZarnAutoLogin");
    initZarnIpc();
    return zarnipc::checkAutoLogin();
}

bool KCloudSvrProxy::checkZarnLogined()
{
    initZarnIpc();
    return zarnipc::checkLogined();
}

bool KCloudSvrProxy::checkZarnRunning()
{
    initZarnIpc();
    return zarnipc::checkRunning();
}

bool KCloudSvrProxy::isAllowAutoLogin()
{
    initZarnIpc();
    return zarnipc::isNeedAutoLogin();
}

void KCloudSvrProxy::updateLoginStatus()
{
    initZarnIpc();
    zarnipc::updateLoginStatus();
}

void KCloudSvrProxy::getUserLoginInfo(KZarnIpcLoginCache* record)
{
    if (!record)
        return;
    const auto known = d->kept(d->login);
    if (known && !hasSignedOut(known->userID)) {
        *record = *known;
        return;
    }
    // The service hasn't reported the new user yet.
    *record = currentLogin();
    if (known) {
        record->isOnLine = known->isOnLine;
        d->isAhead = true;
    }
}

void KCloudSvrProxy::getLastUserLoginInfo(KZarnIpcLoginCache* record)
{
    if (!record)
        return;
    // The service may not have reported it yet.
    if (d->lastLogin.userID.isEmpty()) {
        initZarnIpc();
        d->lastLogin = copyOf(zarnipc::lastLoginCache());
    }
    *record = d->lastLogin;
}

void KCloudSvrProxy::getUserCompanyInfo(KCompanyInfoCache* record)
{
    if (!record)
        return;
    const auto known = d->kept(d->company);
    *record = known ? *known : companyOf(currentAccount());
}

void KCloudSvrProxy::getLoginInfoIpcRes(KRpcResponse* response)
{
    if (!response)
        return;
    initZarnIpc();
    *response = copyOf(zarnipc::responseLoginInfo());
}

QVariantMap KCloudSvrProxy::getLoginInfoMap()
{
    KZarnIpcLoginCache record;
    getUserLoginInfo(&record);
    return KIpcLoginInfo::toVariantMap(record);
}

QVariant KCloudSvrProxy::queryLoginInfo(const QString& key)
{
    return getLoginInfoMap().value(key);
}

QString KCloudSvrProxy::getCurrentSettingRootPath()
{
    return d->user().settingRootPath;
}

QString KCloudSvrProxy::getLoginSource() const
{
    const kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    kacctoutsdk::IAccount* const account = sdk && sdk->isEnable("cloudsvr") ? sdk->getAccount({}) : nullptr;
    return account ? account->loginSource() : QString();
}

QString KCloudSvrProxy::getZone() const
{
    return krt::KVEKCloudSettings().value("logininfo/uzone").toString().toUpper();
}

int KCloudSvrProxy::getUserType()
{
    const bool isSold = krt::kcmc::boolValue("CommercialCategory", "isQeVersion");
    return isSold && isLogined() ? krt::KVEKCloudSettings().value("usertype_qe", 0).toInt() : 0;
}

QVariantMap KCloudSvrProxy::getUserTypeList_Qe()
{
    const QString types = krt::KVEKCloudSettings().value("usertypelist_qe").toString();
    return getUserType() ? QJsonDocument::fromJson(types.toUtf8()).object().toVariantMap() : QVariantMap();
}

QVariantMap KCloudSvrProxy::Private::accountInfoMap() const
{
    const QReadLocker locker(&lock);
    return {{"userId", login.userID},
            {"vekSid", login.vekKey},
            {"isMultiAccount", login.isMultiAccount},
            {"isCompanyAccount", login.isCompanyAccountInMultiAccount}};
}

kacctoutsdk::IAccountInfoHub* KCloudSvrProxy::Private::accountHub()
{
    kacctoutsdk::IAccountService* const service = accountService();
    return service ? service->accountInfoHub() : nullptr;
}

void KCloudSvrProxy::Private::tellAccountHub()
{
    if (kacctoutsdk::IAccountInfoHub* const hub = accountHub())
        hub->updateAccountInfo("KCloudSvrProxy", &q, accountInfoMap());
}

void KCloudSvrProxy::onZarnLoginStatusChanged()
{
    const KZarnIpcLoginCache* const report = zarnipc::loginCache();
    KZarnIpcLoginCache now = report ? *report : currentLogin();
    KCompanyInfoCache company = report ? copyOf(zarnipc::companyCache()) : companyOf(currentAccount());
    if (now.isLogined && hasSignedOut(now.userID)) {
        const bool isOnLine = now.isOnLine;
        now = {};
        now.isOnLine = isOnLine;
        company = {};
    }
    if (now.isLogined && now.cachePath.isEmpty())
        KIpcLoginInfo::getInstance().makeIpcLoginInfo(now);
    KZarnIpcLoginCache before;
    {
        const QWriteLocker lock(&d->lock);
        d->company = company;
        // The first report is always emitted, because only now the service's own functions know the user.
        const bool isFirst = report && !std::exchange(d->hasReport, true);
        before = isFirst && now.isLogined ? KZarnIpcLoginCache() : d->login;
        if (!d->isAhead.exchange(false) && isSame(now, before))
            return;
        d->login = now;
    }

    const auto logChange = [&](const char* signal) {
        KxLoggerLite::writeInfo(
            "corvane", QString("KCloudSvrProxy::onZarnLoginStatusChanged %1, cloudsvr:%2 bLogined=%3, "
                               "userId=%4, isCompanyAccountInMultiAccount=%5")
                           .arg(signal)
                           .arg(quintptr(this))
                           .arg(int(now.isLogined))
                           .arg(now.userID)
                           .arg(int(now.isCompanyAccountInMultiAccount)));
    };
    const QPointer<KCloudSvrProxy> guard = this;
    if (before.isLogined && now.isLogined) {
        logChange("userInfoChanged");
        Q_EMIT userInfoChanged();
    } else if (before.isLogined != now.isLogined) {
        d->tellAccountHub();
        if (krt::product::isClassicUI() && now.isCompanyAccount && now.isLogined &&
            !krt::kcmc::support("IntranetVersion"))
            updateWorkspaceStatus();
        logChange("loginStatusChanged");
        Q_EMIT loginStatusChanged();
    }
    if (guard)
        notify("userInfoChange", 1, 2);
    if (guard && before.isOnLine != now.isOnLine)
        Q_EMIT zarnOffline();
}

void KCloudSvrProxy::slot_syncFileRootPathReady()
{
    const KZarnIpcLoginCache user = d->user();
    if (!user.isLogined || !krt::product::isWin10VekDriveModeOn())
        return;
    const QString path = KIpcLoginInfo::getInstance().getSyncFileRootPath(user.userID);
    if (path == user.syncFileRootPath)
        return;
    KxLoggerLite::writeInfo(
        "corvane", QString("KCloudSvrProxy::slot_syncFileRootPathReady syncFileRootPath has changed, "
                           "oldPath:%1, newPath:%2")
                       .arg(user.syncFileRootPath, path));
    const QWriteLocker lock(&d->lock);
    d->login.syncFileRootPath = path;
}
