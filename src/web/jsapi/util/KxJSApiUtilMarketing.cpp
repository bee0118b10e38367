#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "runtime/JsonHelper.h"
#include "services/account/privileges/KPrivilegeResource.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"

#include <json/json.h>

// Offers in the user interface, and reports on who has seen them.

namespace {

// Writes the result of functions whose "callstatus" is a boolean.
void answer(KxWebViewJSContext& context, const char* problem)
{
    context.m_result["callstatus"] = !problem;
    if (problem)
        context.m_result["errormsg"] = problem;
}

} // namespace

void KxJSApiUtilHandler::getOrRinConfig(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    OrRinRequestInfo request;
    request.adCode = parameters["code"].toString();
    request.from = parameters["where"].toString();
    if (request.adCode.isEmpty() || request.from.isEmpty())
        return corvane::refuseCall(context, "code or where is empty");
    request.filter = parameters["filter"].toMap();
    request.expandParams = parameters["expandParams"].toMap();
    const QString source = parameters["pay_source"].toString();
    if (!source.isEmpty())
        request.expandParams["pay_source"] = source;
    request.needRetry = parameters.value("needRetry", request.needRetry).toBool();
    request.noCache = parameters["noCache"].toBool();
    request.timeOut = parameters["timeOut"].toInt();
    request.receiver = this;
    const QPointer<KxJSApiUtilHandler> self(this);
    request.callback = [self, call = context](OrRinStatus, const QList<QJsonObject>& configurations) {
        if (!self || !self->jsObject())
            return;
        KxWebViewJSContext answer(call);
        Json::Value& list = answer.m_result["result"];
        for (const QJsonObject& configuration : configurations)
            list.append(JsonHelper::convertQJsonToJsonCpp(configuration));
        self->jsObject()->publishResult(answer);
    };
    KPrivilegeResource::getOrRinConfigAsyncV2(request);
}

void KxJSApiUtilHandler::collectOrrinShow(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString code = parameters["code"].toString();
    if (code.isEmpty() || !parameters.contains("level"))
        return answer(context, "not code or level");
    KPrivilegeResource::collectOrrinShow(code, corvane::textsOf(parameters["extend"]),
                                         ProbabiltyLevel(parameters["level"].toInt()),
                                         parameters["polycode"].toString());
    answer(context, nullptr);
}

void KxJSApiUtilHandler::collectOrrinClicked(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString code = parameters["code"].toString();
    const QString button = parameters["btnname"].toString();
    if (code.isEmpty() || button.isEmpty())
        return answer(context, "not code or btn name");
    KPrivilegeResource::collectOrrinClicked(code, button, corvane::textsOf(parameters["extend"]),
                                            parameters["polycode"].toString());
    answer(context, nullptr);
}
