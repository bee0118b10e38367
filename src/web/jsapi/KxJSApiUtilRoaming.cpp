#include "web/jsapi/KxJSApiUtilPrivate.h"

#include "runtime/JsonHelper.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/security/IKDigitalAssetsManager.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"

#include <json/json.h>

#include <QJsonObject>

// Whether the user's documents go to the cloud.

namespace {

QJsonObject roamingState()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    kdam::IKDigitalAssetsManager* const assets = cloud ? cloud->getDigitalAssetsManager() : nullptr;
    kdam::IKUnifiedCloudFileManager* const files = assets ? assets->getUnifiedCloudFileManager() : nullptr;
    QString mode;
    QString strategy;
    if (!files || !files->getUploadStrategy(mode, strategy))
        return {{"result", false}, {"errorMsg", "getRoamingMode error"}};
    return {{"result", true}, {"roamingMode", mode}, {"roamingStrategy", strategy}};
}

void refuse(KxWebViewJSContext& context, const char* message)
{
    context.m_result["errorMsg"] = message;
    context.m_result["result"] = false;
}

} // namespace

void KxJSApiUtilHandler::regRoamingModeMonitor(KxWebViewJSContext& context)
{
    const KCloudSvrProxy* const cloud = corvane::cloudService();
    context.m_result["result"] =
        cloud && connect(cloud, &KCloudSvrProxy::eventNotify, this, &KxJSApiUtilHandler::onEventNotify);
}

void KxJSApiUtilHandler::onEventNotify(const QString& event)
{
    if (event.compare("loginChange", Qt::CaseInsensitive) == 0)
        tellPage("event.util.filesyncstatuschanged", JsonHelper::convertQJsonToString(roamingState()));
}

void KxJSApiUtilHandler::getRoamingMode(KxWebViewJSContext& context)
{
    const QJsonObject state = roamingState();
    for (auto member = state.begin(); member != state.end(); ++member) {
        if (member->isBool())
            context.m_result[member.key().toStdString()] = member->toBool();
        else
            context.m_result[member.key().toStdString()] = member->toString().toStdString();
    }
}

void KxJSApiUtilHandler::changeRoamingMode(KxWebViewJSContext& context)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return refuse(context, "cloudServiceProxy is nullptr");
    const QVariantMap parameters = parseContextArgs(context, true);
    if (!parameters.contains("mode"))
        return refuse(context, " params mode is required"); // pages know it with the blank
    cloud->asyncCall("changeRoamingMode", {parameters["mode"].toBool() ? "auto" : "manual"}, nullptr,
                     QString());
    context.m_result["result"] = true;
}
