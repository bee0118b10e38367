#include "web/jsapi/KxJSApiOpenSDKHandler_Base.h"

#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "web/engine/KxWebViewJsApiRunner.h"

KxJSApiOpenSDKHandler_Base::KxJSApiOpenSDKHandler_Base(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
{
    if (const KCloudSvrProxy* const cloud = corvane::cloudService())
        connect(cloud, &KCloudSvrProxy::signal_vipInfoChanged, this,
                &KxJSApiOpenSDKHandler_Base::onUpdateVipInfo);
}

void KxJSApiOpenSDKHandler_Base::onUpdateVipInfo(const QMap<QString, QString>&) {}

void corvane::reportCallInfo(const QString& function, KxWebViewJsApiRunner* page)
{
    postUsageEvent("opensdk_jsapi_callinfo",
                   {{"api", function},
                    {"url", page ? platform::addressForLog(page->getMainFrameLoadedUrl()) : QString()},
                    {"appid", page ? page->getAppID() : QString()}});
}

#include "moc_KxJSApiOpenSDKHandler_Base.cpp"
