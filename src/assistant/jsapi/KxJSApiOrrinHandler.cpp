#include "assistant/jsapi/KxJSApiOrrinHandler.h"

#include "assistant/jsapi/PageCallback.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/privileges/KPrivilegeResource.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/HandlerUtilities.h"

#include <json/json.h>

namespace {

const corvane::PageNamespace offers("common.orrin", corvane::createHandler<KxJSApiOrrinHandler>);

// The parameters with the service's callback. They are removed from the page's parameters.
constexpr char CallbackObject[] = "callBackObject";
constexpr char CallbackFunction[] = "callBackFunc";

void fail(KxWebViewJSContext& context, const char* message)
{
    context.m_result["callstatus"] = "fail";
    context.m_result["errormsg"] = message;
}

void failForParameters(KxWebViewJSContext& context)
{
    fail(context, "call params error");
}

// Returns the service. If the product has none, reports that to the page and returns null.
IKOrrinService* serviceFor(KxWebViewJSContext& context)
{
    IKOrrinService* const service = KPrivilegeResource::GetOrrinService();
    if (!service)
        fail(context, "unknown");
    return service;
}

QString resultName(int code)
{
    static const QMap<int, QString> names{{-1, "UnknownError"},
                                          {-2, "DataFormatError"},
                                          {-3, "EmptyResponse"},
                                          {-4, "UserIdMismatch"},
                                          {-5, "LangMismatch"}};
    return names.value(code, QString::number(code));
}

const char* statusName(OrRinStatus status)
{
    switch (status) {
    case OrRinStatus::DataInvalidate:
        return "OrRinStatus::DataInvalidate";
    case OrRinStatus::NetworkError:
        return "OrRinStatus::NetworkError";
    case OrRinStatus::Timeout:
        return "OrRinStatus::Timeout";
    case OrRinStatus::Success:
        break;
    }
    return "";
}

} // namespace

KxJSApiOrrinHandler::KxJSApiOrrinHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , m_insufficientCallback(std::make_unique<corvane::PageCallback>())
{}

KxJSApiOrrinHandler::~KxJSApiOrrinHandler() = default;

void KxJSApiOrrinHandler::get(KxWebViewJSContext& context)
{
    IKOrrinService* const service = serviceFor(context);
    if (!service)
        return;
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString adCode = parameters["adCode"].toString();
    const auto callback = corvane::PageCallback::of(context);
    if (adCode.isEmpty() || callback.isEmpty())
        return failForParameters(context);
    const auto answer = [self = QPointer<KxJSApiOrrinHandler>(this), callback](
                            int code, const QString& message, const QMap<QString, QJsonObject>& results) {
        if (self)
            self->publishGetResult(callback, code, message, results);
    };
    service->get(adCode.split(',', Qt::SkipEmptyParts), "common.orrin.get",
                 {corvane::textsOf(parameters["filters"]), corvane::textsOf(parameters["extraParams"])},
                 answer);
}

void KxJSApiOrrinHandler::publishGetResult(const corvane::PageCallback& callback, int code,
                                           const QString& message, const QMap<QString, QJsonObject>& results)
{
    QJsonObject byAdCode;
    for (auto result = results.cbegin(); result != results.cend(); ++result)
        byAdCode[result.key()] = *result;
    // Pages expect "false" here, unlike the "fail" of the other functions.
    callback.call(jsObject(), {{"callstatus", code == 0 ? "ok" : "false"},
                               {"errormsg", code == 0 ? message : resultName(code)},
                               {"result", byAdCode}});
}

void KxJSApiOrrinHandler::showCollect(KxWebViewJSContext& context)
{
    IKOrrinService* const service = serviceFor(context);
    if (!service)
        return;
    const QVariantMap parameters = parseContextArgs(context, true);
    service->showCollect(parameters["adCode"].toString(), corvane::textsOf(parameters["extraParams"]));
    context.m_result["callstatus"] = "ok";
}

void KxJSApiOrrinHandler::clickCollect(KxWebViewJSContext& context)
{
    IKOrrinService* const service = serviceFor(context);
    if (!service)
        return;
    const QVariantMap parameters = parseContextArgs(context, true);
    service->clickCollect(parameters["adCode"].toString(), parameters["btnName"].toString(),
                          corvane::textsOf(parameters["extraParams"]));
    context.m_result["callstatus"] = "ok";
}

void KxJSApiOrrinHandler::getOrRinConfigAsync(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const auto callback = corvane::PageCallback::of(context);
    OrRinRequestInfo request;
    request.adCode = parameters["adCode"].toString();
    request.from = parameters["from"].toString();
    if (request.adCode.isEmpty() || request.from.isEmpty() || callback.isEmpty())
        return failForParameters(context);
    request.filter = parameters["filter"].toMap();
    const QString paySource = parameters["pay_source"].toString();
    if (!paySource.isEmpty())
        request.expandParams = {{"pay_source", paySource}};
    request.needRetry = parameters.value("needRetry", request.needRetry).toBool();
    request.noCache = parameters.value("noCache", request.noCache).toBool();
    request.timeOut = parameters.value("timeOut", request.timeOut).toInt();
    request.receiver = this;
    request.callback = [self = QPointer<KxJSApiOrrinHandler>(this),
                        callback](OrRinStatus status, const QList<QJsonObject>& configurations) {
        if (self)
            self->publishConfig(callback, status, configurations);
    };
    KPrivilegeResource::getOrRinConfigAsyncV2(request);
}

void KxJSApiOrrinHandler::publishConfig(const corvane::PageCallback& callback, OrRinStatus status,
                                        const QList<QJsonObject>& configurations)
{
    const QString line =
        QStringLiteral("[KxJSApiOrrinHandler::%1] OrRin config request finished. status: %2, dataCnt: %3")
            .arg(__func__)
            .arg(quint32(status))
            .arg(configurations.size());
    KxLoggerLite::writeInfo("kprivilegeresource", line);
    callback.call(jsObject(), {{"callstatus", status == OrRinStatus::Success ? "ok" : "fail"},
                               {"errormsg", statusName(status)},
                               {"result", configurations.value(0)}});
}

void KxJSApiOrrinHandler::getInsufficientOrRinConfig(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    *m_insufficientCallback = {context.page(), parameters["callback"].toString()};
    const QString adCode = parameters["adCode"].toString();
    const QString from = parameters["from"].toString();
    if (adCode.isEmpty() || from.isEmpty())
        return failForParameters(context);
    QVariantMap extraData = parameters["extraData"].toMap();
    extraData.remove(CallbackObject);
    extraData.remove(CallbackFunction);
    if (!m_insufficientCallback->isEmpty()) {
        extraData[CallbackObject] = QVariant::fromValue(this);
        extraData[CallbackFunction] = "onInsufficientWebCallback";
    }
    KPrivilegeResource::getInsufficientOrRinConfig(
        adCode, from, extraData, parameters["noCache"].toBool(), parameters["timeOut"].toInt(),
        parameters["filter"].toMap(), parameters.value("needRetry", true).toBool());
    context.m_result["callstatus"] = "ok";
}

void KxJSApiOrrinHandler::onInsufficientWebCallback(int value)
{
    m_insufficientCallback->call(jsObject(),
                                 {{"callstatus", "ok"}, {"errormsg", "success"}, {"result", value}});
}

void KxJSApiOrrinHandler::createOrRinInfoDialog(KxWebViewJSContext& context)
{
    showInformation(context, KPrivilegeResource::createOrRinInfoDialog);
}

void KxJSApiOrrinHandler::openOrRinInfoDialog(KxWebViewJSContext& context)
{
    showInformation(context, KPrivilegeResource::afterClickOrRinInfo);
}

void KxJSApiOrrinHandler::showInformation(KxWebViewJSContext& context, void (*show)(const QJsonObject&))
{
    const QJsonObject information = QJsonObject::fromVariantMap(parseContextArgs(context, true));
    if (information.isEmpty())
        failForParameters(context);
    show(information);
}

#include "moc_KxJSApiOrrinHandler.cpp"
