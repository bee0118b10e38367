#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/KxJSApiAccountPrivate.h"

#include <json/json.h>

#include <QJsonArray>
#include <QPointer>

// The list of accounts, which pages can read and change.

using kacctoutsdk::IMultiAccount;

namespace {

// Returns the account as both lists contain it.
QJsonObject toJson(const kacctoutsdk::AccountListItem& item)
{
    return {{"userId", item.userId},           {"nickName", item.nickName},
            {"avatarUrl", item.avatarUrl},     {"companyId", item.companyId},
            {"companyName", item.companyName}, {"status", item.status},
            {"reason", item.reason},           {"is_company_account", item.isCompanyAccount}};
}

const char* outcome(bool ok)
{
    return ok ? "ok" : "fail";
}

void logCall(const char* function, const QString& outcome, const QString& who)
{
    KxLoggerLite::writeInfo(
        "KxJSApiAccountHandler",
        QString("KxJSApiAccountHandler::%1 %2, %3").arg(QLatin1String(function), outcome, who));
}

void logOutcome(const char* function, bool isAccepted, const QString& who)
{
    logCall(function, QString("bResult=%1").arg(int(isAccepted)), who);
}

void answerLaterByEvent(KxWebViewJSContext& context, bool isAccepted)
{
    if (isAccepted)
        context.m_result["errormsg"] = "call success";
    else
        refuseAccountCall(context, "fail", "call fail");
}

} // namespace

IMultiAccount* KxJSApiAccountHandler::multiAccount()
{
    kacctoutsdk::IAccountService* const service = corvane::accountService();
    return service ? service->multiAccount() : nullptr;
}

void KxJSApiAccountHandler::getAccountListInfo(KxWebViewJSContext& context)
{
    QJsonArray list;
    kacctoutsdk::IAccount* const current = account();
    for (const auto& item : current ? current->accountList() : QList<kacctoutsdk::AccountListItem>()) {
        QJsonObject json = toJson(item);
        json["company_logo"] = item.companyLogo;
        json["loginMode"] = item.loginMode;
        json["is_current_login"] = item.isCurrent;
        json["is_login"] = item.isLogined;
        list << json;
    }
    context.m_result["accountlistinfo"] = JsonHelper::convertQJsonToJsonCpp(list);
    KxLoggerLite::writeInfo("KxJSApiAccountHandler", "KxJSApiAccountHandler::getAccountListInfo");
}

bool KxJSApiAccountHandler::getAccountListJson(kacctoutsdk::IAccount* account, QString& text)
{
    if (!account)
        return false;
    QJsonArray list;
    for (const kacctoutsdk::AccountListItem& item : account->accountList()) {
        QJsonObject json = toJson(item);
        json["is_current"] = item.isCurrent;
        list << json;
    }
    text = JsonHelper::convertQJsonToString(list);
    return !text.isEmpty();
}

void KxJSApiAccountHandler::onAccountListInfoChanged()
{
    const kacctoutsdk::KAccountSdkProxy* const sdk = corvane::accountSdk();
    QString text;
    if (!sdk)
        KxLoggerLite::writeInfo("KxJSApiAccountHandler",
                                "KxJSApiAccountHandler::onAccountListInfoChanged: kcoreApp or "
                                "kcoreApp->getAccountSDK() NULL");
    else if (getAccountListJson(sdk->getAccount("switchAccountName"), text))
        tell("event.account.switchaccountlistupdate", {{"accountlistinfo", text}});
    else
        KxLoggerLite::writeInfo("KxJSApiAccountHandler",
                                "KxJSApiAccountHandler::onAccountListInfoChanged: account NULL");
}

// Reads the parameters with these names. If one is missing, writes the failure into the context's result and
// returns false. Keeps the session out of the log.
bool KxJSApiAccountHandler::readRequest(KxWebViewJSContext& context, const char* function,
                                        const QStringList& names, QVariantMap& request, QString& who)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    QStringList told;
    for (const QString& name : names) {
        request[name] = parameters[name].toString();
        if (name != "ssid")
            told << name + '=' + request[name].toString();
    }
    who = told.join(", ");
    if (!request.values().contains(QString("")))
        return true;
    logCall(function, "fail", who);
    refuseAccountCall(context, "fail", "params error");
    return false;
}

void KxJSApiAccountHandler::addAccount(KxWebViewJSContext& context)
{
    QVariantMap request;
    QString who;
    if (!readRequest(context, __func__, {"userId", "source", "ssid"}, request, who))
        return;
    const auto added = [guard = QPointer<KxJSApiAccountHandler>(this)](bool ok, const QString&) {
        if (guard)
            guard->tell("event.account.addaccount", {{"result", outcome(ok)}});
    };
    request["callbackTask"] = QVariant::fromValue(kacctoutsdk::AddAccountCallbackTask(added));
    request["bAutoSwitchAccount"] = parseContextArgs(context, false).value("bAutoSwitchAccount", true);
    IMultiAccount* const accounts = multiAccount();
    const bool isAccepted = accounts && accounts->addAccount(request);
    answerLaterByEvent(context, isAccepted);
    logOutcome(__func__, isAccepted, who);
}

void KxJSApiAccountHandler::switchAccount(KxWebViewJSContext& context)
{
    QVariantMap request;
    QString who;
    if (!readRequest(context, __func__, {"userId", "source"}, request, who))
        return;
    const auto switched = [guard = QPointer<KxJSApiAccountHandler>(this)](int result, const QString&) {
        if (guard)
            guard->tell("event.account.switchaccountfinished", {{"result", outcome(result == 0)}});
    };
    request["callbackTask"] = QVariant::fromValue(kacctoutsdk::SwitchAccountCallbackTask(switched));
    request["callbackObj"] = QVariant::fromValue(this);
    IMultiAccount* const accounts = multiAccount();
    const bool isAccepted = accounts && accounts->switchAccount(request);
    answerLaterByEvent(context, isAccepted);
    logOutcome(__func__, isAccepted, who);
}

void KxJSApiAccountHandler::removeAccount(KxWebViewJSContext& context)
{
    QVariantMap request;
    QString who;
    if (!readRequest(context, __func__, {"source", "userId"}, request, who))
        return;
    request["bShowRemoveAccountDlg"] =
        parseContextArgs(context, false).value("bShowRemoveAccountDlg", true).toBool();
    IMultiAccount* const accounts = multiAccount();
    const bool isAccepted = accounts && accounts->removeAccount(request);
    context.m_result["callstatus"] = outcome(isAccepted);
    logOutcome(__func__, isAccepted, who);
}

void KxJSApiAccountHandler::showAccountListDlg(KxWebViewJSContext& context)
{
    showDialog(context, __func__, &IMultiAccount::showAccountListDlg);
}

void KxJSApiAccountHandler::showLoginPageDlg(KxWebViewJSContext& context)
{
    showDialog(context, __func__, &IMultiAccount::showLoginPageDlg);
}

void KxJSApiAccountHandler::showDialog(KxWebViewJSContext& context, const char* function,
                                       bool (IMultiAccount::*show)(const QVariantMap&))
{
    QVariantMap request;
    QString who;
    if (!readRequest(context, function, {"source"}, request, who))
        return;
    IMultiAccount* const accounts = multiAccount();
    const bool isShown = accounts && (accounts->*show)(request);
    context.m_result["callstatus"] = outcome(isShown);
    logOutcome(function, isShown, who);
}
