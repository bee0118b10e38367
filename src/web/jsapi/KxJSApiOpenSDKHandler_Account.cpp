#include "web/jsapi/KxJSApiOpenSDKHandler_Account.h"

#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"

void KxJSApiOpenSDKHandler_Account::login(KxWebViewJSContext&)
{
    corvane::reportCallInfo("account.login", container());
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        cloud->login(KCloudSvrProxy::DefaultAd, QString(), QString());
}

void KxJSApiOpenSDKHandler_Account::logout(KxWebViewJSContext&)
{
    corvane::reportCallInfo("account.logout", container());
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        cloud->logout(QString());
}

#include "moc_KxJSApiOpenSDKHandler_Account.cpp"
