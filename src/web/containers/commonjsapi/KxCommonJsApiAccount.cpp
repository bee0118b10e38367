#include "platform/krt/kcmc.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/domains/OwnHosts.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/containers/commonjsapi/KxCommonJsApiPrivate.h"
#include "web/engine/KxWebViewJsApiRunner.h"

#include <QSize>

#include <json/json.h>

// The functions of KxCommonJsApi for the account and purchases.

namespace corvane {

using kacctoutsdk::IAccount;
using kacctoutsdk::KAccountSdkProxy;

namespace {

IAccount* commonAccount()
{
    const KAccountSdkProxy* const sdk = accountSdk();
    return sdk ? sdk->getAccount(CommonWebScene) : nullptr;
}

struct LoginState
{
    bool isLogined = false;
    QString sessionId;
    QString userId;
};

LoginState loginState()
{
    if (IAccount* const account = commonAccount())
        return {account->isLogined(), account->sessionInfo().sessionId, account->userId()};
    KCloudSvrProxy* const cloud = cloudService();
    if (!cloud)
        return {};
    const KZarnIpcLoginCache record = cloudLogin();
    return {cloud->isLogined(), record.vekKey, record.userID};
}

QVariantList userTypes()
{
    QVariantList types;
    if (const KAccountSdkProxy* const sdk = accountSdk(); sdk && sdk->isEnable(CommonWebScene)) {
        IAccount* const account = commonAccount();
        const QList<int> memberships = account ? account->memberInfo().expireTimes.keys() : QList<int>();
        for (const int type : memberships)
            types << type;
        return types;
    }
    const krt::KVEKCloudSettings settings;
    QString text = settings.value("multi_usertype").toString();
    if (text.isEmpty())
        text = settings.value("usertype").toString();
    for (const QString& part : text.split(',')) {
        bool isNumber = false;
        const int type = part.toInt(&isNumber);
        if (isNumber)
            types << type;
    }
    return types;
}

} // namespace

void KxCommonJsApi::saveCurLoginOrPayInfor(bool) {}

bool KxCommonJsApi::canAutoExcuteLoginOrPayCallback(bool)
{
    return false;
}

void KxCommonJsApi::tellLoginState()
{
    // A page that hasn't loaded yet requests the state itself. It may be of another site than the requested
    // one.
    KxWebViewJsApiRunner* const view = webViewContainer();
    if (view && view->getMainFrameScriptUrl().isEmpty())
        return;
    const LoginState state = loginState();
    const bool mayHaveSession = state.isLogined && getSecurityLevel() <= KxWebViewSecurity_Own;
    QVariantMap news{{"logined", state.isLogined},
                     {"sid", mayHaveSession ? state.sessionId : QString("")},
                     {"userid", state.userId.isNull() ? QString("") : state.userId}};
    if (!d->loginCallback.isEmpty() && canAutoExcuteLoginOrPayCallback(true))
        news["callback"] = std::exchange(d->loginCallback, {});
    callbackToJS("userStateChanged", formatResult(news), true);
}

void KxCommonJsApi::checkUserLogin(KxWebViewJSContext&)
{
    tellLoginState();
}

void KxCommonJsApi::getUserLoginInfo(KxWebViewJSContext& context)
{
    const LoginState state = loginState();
    QVariantMap information{{"logined", state.isLogined}};
    if (state.isLogined) {
        if (getSecurityLevel() <= KxWebViewSecurity_Own)
            information["sid"] = state.sessionId;
        information["userid"] = state.userId;
        information["userTypes"] = userTypes();
    }
    if (IAccount* const account = commonAccount()) {
        const kacctoutsdk::UserInfo user = account->userInfo();
        information["pic"] = user.avatarUrl;
        information["nickName"] = user.userName;
    }
    setResult(context, information);
}

void KxCommonJsApi::getUserInfoCookie(KxWebViewJSContext& context)
{
    IAccount* const account = commonAccount();
    if (account)
        setResult(context, QVariant(account->cookie()));
}

void KxCommonJsApi::login(KxWebViewJSContext& context)
{
    KAccountSdkProxy* const account = accountSdk();
    if (!account)
        return;
    d->loginConfirmId = account->generateConfirmId();
    QVariantMap wish{{"src", CommonWebScene}, {"confirmId", d->loginConfirmId}};
    const QVariantMap arguments = parseContextArgs(context);
    if (!arguments.isEmpty()) {
        for (const char* name : {"loginSrc", "bizSrc", "bizSrcDetail", "qrcode", "from"})
            wish[name] = arguments.value(name).toString();
    }
    d->loginCallback = arguments.value("callback").toString();
    if (!d->loginCallback.isEmpty())
        saveCurLoginOrPayInfor(true);
    account->login(wish);
}

void KxCommonJsApi::logout(KxWebViewJSContext&)
{
    if (KAccountSdkProxy* const account = accountSdk())
        account->logout({{"src", CommonWebScene}});
}

void KxCommonJsApi::isPersonalVersion(KxWebViewJSContext& context)
{
    setResult(context, QVariant(krt::kcmc::support("PubUserInfoExportApi")));
}

void KxCommonJsApi::updatevipinfo(KxWebViewJSContext& context)
{
    const QByteArray scene = parseContextArgs(context).value("payScene").toString().toUtf8().toHex();
    QStringList arguments;
    if (!scene.isEmpty())
        arguments << "payScene=" + QString::fromLatin1(scene);
    if (KCloudSvrProxy* const cloud = cloudService())
        cloud->asyncCall("notifyUpdateVipInfos", arguments, nullptr, {});
}

void KxCommonJsApi::zarnOpenVipAutoLoginUrl(KxWebViewJSContext& context)
{
    KCloudSvrProxy* const cloud = cloudService();
    const QString url = parseContextArgs(context).value("url").toString();
    // Other servers must not get the user's session.
    if (!cloud || !isOwnHost(QUrl(url))) {
        navigateOnNewWindow(context);
        return;
    }
    if (krt::ksafe::KProcess::checkUrl(url))
        cloud->openAutoLoginUrl(url);
}

void KxCommonJsApi::openLumioUnifyPayDlg(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    if (arguments.isEmpty())
        return;
    KAccountSdkProxy* const account = accountSdk();
    kacctoutsdk::IUnifiedPayDialog* const dialog =
        account && !account->checkAndShowBlockPayDlg() ? createUnifiedPayDialog() : nullptr;
    if (!dialog) {
        KxLoggerLite::writeWarning("corvane::KxCommonJsApi::openLumioUnifyPayDlg",
                                   "can not build lumio unify pay dlg");
        return;
    }
    dialog->setMode(1);
    dialog->setModal(arguments.value("bModal", true).toBool());
    dialog->setParent(widgetParent());
    dialog->setSize({arguments.value("width", PageWindowWidth).toInt(),
                     arguments.value("height", PageWindowHeight).toInt()});
    dialog->setUrl(arguments.value("url").toString());
    dialog->run();
}

void KxCommonJsApi::onSdkUserInfoChange()
{
    const QString confirmId = std::exchange(d->loginConfirmId, {});
    KAccountSdkProxy* const account = accountSdk();
    if (!confirmId.isEmpty() && account) {
        account->confirmLoginSuccess(confirmId);
        // If the sign-in was started elsewhere, the page's callback isn't called.
        if (account->query("login.params.confirmId", {}).toString() != confirmId)
            d->loginCallback.clear();
    }
    Q_EMIT userInfoChanged();
    tellLoginState();
}

void KxCommonJsApi::onSdkMemberInfoChange()
{
    IAccount* const account = commonAccount();
    if (account && account->isLogined())
        onVipInfoChange({{"result", true}, {"vipInfo", account->memberInfo().data}});
}

void KxCommonJsApi::onUserInfoChange(int)
{
    Q_EMIT userInfoChanged();
    tellLoginState();
}

void KxCommonJsApi::onVipInfoChange(const QVariantMap&)
{
    Q_EMIT userInfoChanged();
    tellLoginState();
}

void KxCommonJsApi::onVipInfoUpdated(const QMap<QString, QString>&) {}

} // namespace corvane
