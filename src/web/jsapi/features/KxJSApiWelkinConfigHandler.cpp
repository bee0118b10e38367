#include "web/jsapi/features/KxJSApiWelkinConfigHandler.h"

#include "runtime/JsonHelper.h"
#include "services/remoteconfig/kwc.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/features/KxJsWelkinCallbackObject.h"

#include <json/json.h>

namespace {

const corvane::PageNamespace onlineConfiguration("common.welkinconfig",
                                                 corvane::createHandler<KxJSApiWelkinConfigHandler>);

void refuse(KxWebViewJSContext& context, const char* message)
{
    context.m_result["callstatus"] = "error";
    context.m_result["errorMsg"] = message;
}

// Returns the page's further parameters. Values that aren't strings become empty.
corvane::kwc::Parameters extraParameters(const QVariantMap& parameters)
{
    corvane::kwc::Parameters texts;
    const QVariantMap extra = parameters["extraParam"].toMap();
    for (auto value = extra.begin(); value != extra.end(); ++value)
        texts.insert(value.key(), value->userType() == QMetaType::QString ? value->toString() : QString());
    return texts;
}

QString slotFor(const QObject* receiver, const char* name)
{
    return receiver ? name : "";
}

} // namespace

QObject* KxJSApiWelkinConfigHandler::receiverFor(KxWebViewJSContext& context)
{
    const QVariantMap parameters = context.getMap("params");
    const QString callback = parameters["callback"].toString();
    if (callback.isEmpty())
        return nullptr;
    const auto tell = [this, callback, page = context.page(),
                       isBase64 = context.isResultBase64()](const QJsonObject& content) {
        if (KxWebViewAsynJSObject* const shown = jsObject())
            shown->answerPage(page, callback, JsonHelper::convertQJsonToString(content), isBase64);
    };
    return new KxJsWelkinCallbackObject(parameters["configKey"].toString(), tell, this);
}

void KxJSApiWelkinConfigHandler::getAuthSwitch(KxWebViewJSContext& context)
{
    const QString key = parseContextArgs(context, true)["configKey"].toString();
    if (key.isEmpty())
        return refuse(context, "config key is empty.");
    context.m_result["result"] = corvane::kwc::welkinConfigSwitch(key);
}

void KxJSApiWelkinConfigHandler::setAuthSwitch(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString key = parameters["configKey"].toString();
    if (key.isEmpty())
        return refuse(context, "config key is empty.");
    // Null arrives as an empty string.
    const QVariant status = parameters["switchStatus"];
    if (!status.canConvert<bool>() || status.toString().isEmpty())
        return refuse(context, "switch status param missing.");
    QObject* const receiver = receiverFor(context);
    context.m_result["result"] = corvane::kwc::setWelkinConfigSwitch(
        key, status.toBool(), receiver, slotFor(receiver, "setAuthSwitchFinished"));
}

void KxJSApiWelkinConfigHandler::getConfigData(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString key = parameters["configKey"].toString();
    if (key.isEmpty())
        return refuse(context, "config key is empty.");
    corvane::kwc::Parameters extra = extraParameters(parameters);
    QObject* const receiver = receiverFor(context);
    context.m_result["cacheData"] = JsonHelper::convertQJsonToJsonCpp(corvane::kwc::getWCDataInLocalCache(
        key, extra, receiver, slotFor(receiver, "getConfigDataFinished")));
}

void KxJSApiWelkinConfigHandler::setConfigData(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString key = parameters["configKey"].toString();
    const QString version = parameters["version"].toString();
    const QJsonObject data = QJsonObject::fromVariantMap(parameters["data"].toMap());
    if (key.isEmpty() || version.isEmpty() || data.isEmpty())
        return refuse(context, "necessary param missing.");
    corvane::kwc::Parameters extra = extraParameters(parameters);
    QObject* const receiver = receiverFor(context);
    context.m_result["result"] = corvane::kwc::setWelkinConfigData(
        key, version, data, extra, receiver, slotFor(receiver, "setConfigDataFinished"));
}

#include "moc_KxJSApiWelkinConfigHandler.cpp"
