#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "runtime/JsonHelper.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"
#include "services/security/IKDigitalAssetsManager.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"

#include <json/json.h>

#include <QJsonObject>

// The upload of the user's documents to the cloud, and the notice that the cloud storage is full.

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
    KCloudSvrProxy* const cloud = corvane::cloudService();
    // The service sends no events until it has been used.
    const bool hasEvents = cloud && cloud->zarnEventObject();
    // A page can call this any number of times, but each event is handled only once.
    if (hasEvents)
        connect(cloud, &KCloudSvrProxy::eventNotify, this, &KxJSApiUtilHandler::onEventNotify,
                Qt::UniqueConnection);
    context.m_result["result"] = hasEvents;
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
        return refuse(context, " params mode is required"); // pages expect the space
    cloud->asyncCall("changeRoamingMode", {parameters["mode"].toBool() ? "auto" : "manual"}, nullptr,
                     QString());
    context.m_result["result"] = true;
}

void KxJSApiUtilHandler::showSpaceFullBubble(KxWebViewJSContext& context)
{
    using vek::zarn::ZarnIpcArg;
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return;
    parseContextArgs(context, true); // shows an alert if there are none
    // A map of variants would lose the difference between null and an empty string.
    const QJsonObject parameters = JsonHelper::convertStringToQJson(context.getJsonValue("params"));
    ZarnIpcArg argument;
    argument.method = "showSpaceFullUsageRemindBubble";
    for (const char* const name : {"showInfo", "payInfo"}) {
        const QJsonObject information = parameters[name].toObject();
        if (information.isEmpty()) {
            context.m_result["errormsg"] =
                parameters.isEmpty() ? "input json param invalid" : "param is empty";
            return;
        }
        argument.argMap[name] = JsonHelper::convertQJsonToString(information).toStdString();
    }
    context.m_result["requestId"] =
        cloud->asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), nullptr, QString()).toStdString();
}
