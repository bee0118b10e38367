#include "web/jsapi/KxJSApiAccountHandler.h"

#include "runtime/JsonHelper.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/KxJSApiAccountPrivate.h"
#include "web/jsapi/KxJSApiEventHandler.h"

#include <json/json.h>

// The common part, and signing in and out. The other functions are in KxJSApiAccountUser.cpp,
// KxJSApiAccountPrivileges.cpp and KxJSApiAccountList.cpp.

using kacctoutsdk::IAccount;
using kacctoutsdk::KAccountSdkProxy;

namespace {

const corvane::PageNamespace accounts("common.account", corvane::createHandler<KxJSApiAccountHandler>);

// The name by which the account add-on knows pages.
constexpr char Pages[] = "commonweb";

QVariantMap loginRequest(const QString& confirmId, const QVariantMap& parameters)
{
    QVariantMap request{{"src", Pages}};
    if (!parameters.isEmpty()) {
        request["adType"] = parameters["adType"].toInt();
        request["loginSrc"] = parameters["source"].toString();
        const QVariantMap extra = parameters["extraParams"].toMap();
        for (auto value = extra.begin(); value != extra.end(); ++value)
            request[value.key()] = value.value().toString();
    }
    request["confirmId"] = confirmId;
    return request;
}

} // namespace

void refuseAccountCall(KxWebViewJSContext& context, const char* status, const char* message)
{
    context.m_result["callstatus"] = status;
    context.m_result["errormsg"] = message;
}

KxJSApiAccountHandler::KxJSApiAccountHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , d(std::make_unique<Private>())
{
    using Self = KxJSApiAccountHandler;
    const KAccountSdkProxy* const sdk = corvane::accountSdk();
    const KCloudSvrProxy* const cloud = corvane::cloudService();
    if (sdk) {
        connect(sdk, &KAccountSdkProxy::privilegeInfoChanged, this, &Self::onPrivilegeInfoChanged);
        connect(sdk, &KAccountSdkProxy::memberInfoChanged, this, &Self::onMemberInfoChanged);
        connect(sdk, &KAccountSdkProxy::currentAccountChanged, this, &Self::onSdkLoginStatusChanged);
        connect(sdk, &KAccountSdkProxy::privilegeInfoChangedWithDetail, this,
                &Self::onPrivilegeInfoDetailChanged);
    }
    if (cloud) {
        connect(cloud, &KCloudSvrProxy::loginStatusChanged, this, &Self::onLoginStatusChanged);
        connect(cloud, &KCloudSvrProxy::userInfoChanged, this, &Self::onUserInfoChange);
        connect(cloud, &KCloudSvrProxy::sigVipInfoChanged, this, &Self::onVipInfoChanged);
        connect(cloud, &KCloudSvrProxy::sigCorpVipInfoChanged, this, &Self::onCorpVipInfoChanged);
        connect(cloud, &KCloudSvrProxy::eventNotify, this, &Self::onEventNotify);
        // If the accounts don't depend on the cloud service, its end doesn't sign anybody out.
        if (!sdk || !sdk->isEnable(Pages))
            connect(cloud, &KCloudSvrProxy::disconnected, this, &Self::onLoginDisconnected);
    }
}

KxJSApiAccountHandler::~KxJSApiAccountHandler() = default;

IAccount* KxJSApiAccountHandler::account()
{
    const KAccountSdkProxy* const sdk = corvane::accountSdk();
    return sdk ? sdk->getAccount(Pages) : nullptr;
}

bool KxJSApiAccountHandler::isOwnPage() const
{
    return jsObject()->getSecurityLevel() == KxWebViewSecurity_Own;
}

void KxJSApiAccountHandler::tell(const char* event, const QJsonObject& news)
{
    corvane::tellPage(*this, event, JsonHelper::convertQJsonToString(news));
}

void KxJSApiAccountHandler::login(KxWebViewJSContext& context)
{
    KAccountSdkProxy* const sdk = corvane::accountSdk();
    if (!sdk)
        return refuseAccountCall(context, "fail", "call fail");
    d->confirmId = sdk->generateConfirmId();
    if (!sdk->login(loginRequest(d->confirmId, context.getMap("params")))) {
        d->confirmId.clear();
        return refuseAccountCall(context, "fail", "call fail");
    }
    context.m_result["errormsg"] = "call success";
}

void KxJSApiAccountHandler::logout(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, false);
    // The user is signed out nevertheless, because pages rely on it.
    if (parameters.isEmpty())
        refuseAccountCall(context, "fail", "params is Empty");
    if (KAccountSdkProxy* const sdk = corvane::accountSdk())
        sdk->logout({{"src", Pages},
                     {"logoutSrc", parameters["source"].toString()},
                     {"bRemoveAllAccount", parameters["bRemoveAllAccount"].toBool()},
                     {"bShowLogoutClearDlg", parameters["bShowLogoutClearDlg"].toBool()}});
}

void KxJSApiAccountHandler::onLoginStatusChanged()
{
    tellLoginState("event.account.login", "event.account.logout");
    const QString confirmId = std::exchange(d->confirmId, {});
    KAccountSdkProxy* const sdk = corvane::accountSdk();
    if (sdk && !confirmId.isEmpty())
        sdk->confirmLoginSuccess(confirmId);
}

void KxJSApiAccountHandler::onSdkLoginStatusChanged()
{
    tellLoginState("event.accountsdk.login", "event.accountsdk.logout");
}

void KxJSApiAccountHandler::tellLoginState(const char* loginEvent, const char* logoutEvent)
{
    IAccount* const current = account();
    if (!current)
        return;
    const bool isLogined = current->isLogined();
    QJsonObject news{{"callstatus", "ok"}, {"isSwitching", corvane::accountSdk()->isSwitching()}};
    if (isLogined) {
        news["userId"] = current->userId();
        news["userName"] = current->userInfo().userName;
        if (isOwnPage())
            news["veksid"] = current->sessionInfo().sessionId;
    }
    tell(isLogined ? loginEvent : logoutEvent, news);
}

void KxJSApiAccountHandler::onLoginDisconnected()
{
    tell("event.account.logout", {{"callstatus", "ok"}});
}

void KxJSApiAccountHandler::checkLoginState(KxWebViewJSContext& context)
{
    IAccount* const current = account();
    if (!current)
        return;
    const bool isLogined = current->isLogined();
    context.m_result["isLogined"] = isLogined;
    if (!isLogined)
        return;
    context.m_result["userId"] = current->userId().toStdString();
    context.m_result["userName"] = current->userInfo().userName.toStdString();
    if (isOwnPage())
        context.m_result["veksid"] = current->sessionInfo().sessionId.toStdString();
}

void KxJSApiAccountHandler::getLoginConfig(KxWebViewJSContext& context)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return refuseAccountCall(context, "error", "cloudsvr is null");
    context.m_result["isEnableForceLogin"] = cloud->isEnableForceLogin();
    context.m_result["isVistorMode"] = cloud->isVistorMode();
}

#include "moc_KxJSApiAccountHandler.cpp"
