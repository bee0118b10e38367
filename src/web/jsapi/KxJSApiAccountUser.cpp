#include "core/KCoreApplication.h"
#include "platform/krt/kcmc.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/KIpcLoginInfo.h"
#include "services/cloud/KRpcResponse.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KxJSApiAccountPrivate.h"

#include <json/json.h>

// The user's data and membership.

using kacctoutsdk::IAccount;

namespace {

// Returns the account's data, with the names of the cloud service's record. That record has more data, but
// not always the current user.
QVariantMap informationOf(IAccount& account)
{
    const kacctoutsdk::UserInfo user = account.userInfo();
    return {{"isLogined", account.isLogined()},
            {"userID", account.userId()},
            {"userName", user.userName},
            {"loginType", user.loginType},
            {"cookie", account.cookie()},
            {"email", user.email},
            {"phoneNumber", user.phoneNumber},
            {"status", user.status},
            {"firstName", user.firstName},
            {"lastName", user.lastName},
            {"country", user.country},
            {"province", user.province},
            {"city", user.city},
            {"address", user.address},
            {"postal", user.postal},
            {"role", user.roles},
            {"companyID", user.companyId},
            {"regtime", user.registrationTime},
            {"vekKey", account.sessionInfo().sessionId},
            {"userInfo", KIpcLoginInfo::getInstance().makeUserInfo(account.userId())},
            {"thumbnail", user.avatarPath},
            {"isCompanyAccount", account.isCompanyAccount()},
            {"isPlusVerCompanyAccount", account.isPlusVerCompanyAccount()},
            {"isMultiAccount", account.isMultiAccount()},
            {"isCompanyAccountInMultiAccount", user.isCompanyAccountInMultiAccount}};
}

} // namespace

void KxJSApiAccountHandler::getUserInfo(KxWebViewJSContext& context)
{
    KxLoggerLite::writeInfo("KxJSApiAccountHandler", "KxJSApiAccountHandler getUserInfo");
    IAccount* const current = account();
    if (!current)
        return;
    const QVariantMap parameters = parseContextArgs(context, false);
    const kacctoutsdk::UserInfo user = current->userInfo();
    Json::Value& result = context.m_result;
    result["userId"] = current->userId().toStdString();
    result["userName"] = user.userName.toStdString();
    if (parameters.value("useAvatarBase64", true).toBool())
        result["avatar"] = corvane::imageFileToPngBase64(user.avatarPath).toStdString();
    if (parameters["useAvatarUrl"].toBool())
        result["avatarUrl"] = user.avatarUrl.toStdString();
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (cloud && krt::kcmc::boolValue("CommercialCategory", "isQeVersion")) {
        result["userType"] = cloud->getUserType();
        result["userTypeList_qe"] =
            JsonHelper::convertQJsonToJsonCpp(QJsonObject::fromVariantMap(cloud->getUserTypeList_Qe()));
    }
    if (isOwnPage()) {
        const kacctoutsdk::AccountSessionInfo session = current->sessionInfo();
        result["veksid"] = session.sessionId.toStdString();
        result["veksids"] = session.sessionIds.toStdString();
    }
    const QVariantMap information = userInformation();
    Json::Value texts(Json::objectValue);
    for (auto value = information.begin(); value != information.end(); ++value)
        texts[value.key().toStdString()] = value.value().toString().toStdString();
    result["extrainfo"] = texts;
}

QVariantMap KxJSApiAccountHandler::userInformation() const
{
    IAccount& current = *account();
    if (!isOwnPage())
        return {{"isMultiAccount", current.isMultiAccount()},
                {"isCompanyAccountInMultiAccount", current.userInfo().isCompanyAccountInMultiAccount}};
    KCloudSvrProxy* const cloud = corvane::cloudService();
    QVariantMap information = KIpcLoginInfo::toVariantMap(corvane::cloudLogin());
    if (current.isLogined() && (!cloud || !cloud->isLogined())) {
        const QVariantMap known = informationOf(current);
        for (auto value = known.begin(); value != known.end(); ++value)
            information[value.key()] = value.value();
    }
    information["curCompanyid"] = current.currentCompanyId();
    return information;
}

void KxJSApiAccountHandler::onUserInfoChange()
{
    KxLoggerLite::writeInfo("KxJSApiAccountHandler", "KxJSApiAccountHandler::onSdkUserInfoChange");
    tell("event.user.info.changed", {{"callstatus", "ok"}});
}

void KxJSApiAccountHandler::onEventNotify(const QString& eventName)
{
    KxLoggerLite::writeInfo("KxJSApiAccountHandler", "onEventNotify eventName: " + eventName);
    if (eventName == "thumbnailChange")
        tell("event.user.info.changed", {{"callstatus", "ok"}});
}

void KxJSApiAccountHandler::getUserVipInfo(KxWebViewJSContext& context)
{
    if (!corvane::application())
        return refuseAccountCall(context, "error", "kcoreApp is null");
    if (!corvane::accountSdk())
        return refuseAccountCall(context, "error", "accountSDK is nullptr");
    IAccount* const current = account();
    if (current && !current->isLogined())
        return refuseAccountCall(context, "error", "not logined");
    KCloudSvrProxy* const cloud = corvane::cloudService();
    const QString taskId =
        cloud ? cloud->asyncCall("getUserVipInfo", {}, this, "onGetUserVipInfo") : QString();
    if (taskId.isEmpty())
        context.m_result["callstatus"] = "error";
    else
        context.m_result["taskId"] = taskId.toStdString();
}

void KxJSApiAccountHandler::onGetUserVipInfo(bool ok, const QString&, const KRpcResponse& response)
{
    IAccount* const current = account();
    const bool isLoggedOut = current && !current->isLogined();
    QJsonObject news{{"callstatus", isLoggedOut ? "not logined" : current ? "ok" : "error"}};
    QJsonObject result;
    const QJsonValue membership =
        JsonHelper::convertStringToQJson(response.result.value("vipInfo")).value("vip");
    if (isLoggedOut || !ok || response.code != 0)
        news["errormsg"] = "CloudService asyncCall failed";
    else if (membership.isObject())
        result["vipInfo"] = membership;
    else
        news["errormsg"] = "CloudService param lost";
    news["result"] = result;
    tell("event.account.vipinfofinished", news);
}

void KxJSApiAccountHandler::updateUserInfo(KxWebViewJSContext&)
{
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        cloud->asyncCall("notifyUpdateVipInfos", {"notifyUpdateVipInfos"}, nullptr, QString());
}

void KxJSApiAccountHandler::notifyUpdateVipInfos(KxWebViewJSContext&) {}

void KxJSApiAccountHandler::onVipInfoChanged()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return;
    const int userType = cloud->getUserType();
    const int before = std::exchange(d->userType, userType);
    tell("event.payment.success", {{"callstatus", "ok"}, {"oldUserType", before}, {"newUserType", userType}});
}

void KxJSApiAccountHandler::onCorpVipInfoChanged()
{
    tell("event.account.corpVipInfoChange", {{"callstatus", "ok"}});
}

void KxJSApiAccountHandler::onMemberInfoChanged()
{
    QJsonObject news{{"callstatus", "ok"}};
    if (IAccount* const current = account())
        news["data"] = QString::fromUtf8(current->memberInfo().data);
    tell("event.account.vipinfochanged", news);
}
