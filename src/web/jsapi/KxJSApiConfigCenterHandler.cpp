#include "web/jsapi/KxJSApiConfigCenterHandler.h"

#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/HandlerUtilities.h"

#include <json/json.h>

#include <QCoreApplication>
#include <QPointer>

namespace {

const corvane::PageNamespace configurationCentre("common.configcenter",
                                                 corvane::createHandler<KxJSApiConfigCenterHandler>);

bool hasAll(KxWebViewJSContext& context, const QStringList& required)
{
    const bool isComplete = corvane::containsAllKeys(required, context.getMap("params"));
    if (!isComplete)
        context.m_result["errorMsg"] = "Interface parameter missing";
    return isComplete;
}

} // namespace

void KxJSApiConfigCenterHandler::setValue(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (hasAll(context, {"key", "value"}))
        context.m_result["result"] = krt::kcc::setValue(parameters["key"].toString(), parameters["value"]);
}

void KxJSApiConfigCenterHandler::value(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (hasAll(context, {"key"}))
        context.m_result["result"] = ConvertJsonHelper::variantToJson(
            krt::kcc::value(parameters["key"].toString(), parameters["defaultValue"]));
}

void KxJSApiConfigCenterHandler::remove(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (hasAll(context, {"key"}))
        context.m_result["result"] = krt::kcc::remove(parameters["key"].toString());
}

void KxJSApiConfigCenterHandler::flushRead(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (hasAll(context, {"key"}))
        context.m_result["result"] = ConvertJsonHelper::variantToJson(krt::kcc::flushRead(
            parameters["key"].toString(), parameters["defaultValue"], {0, parameters["userId"].toString()}));
}

// Returns the function that passes the outcome to the page. It is called on another thread, so it checks on
// the GUI thread whether the handler still exists.
krt::kcc::Finished KxJSApiConfigCenterHandler::flushResult(KxWebViewJSContext& context)
{
    const QString callback = context.getMap("params")["flushCB"].toString();
    if (callback.isEmpty())
        return {};
    const QPointer<KxJSApiConfigCenterHandler> self(this);
    const auto tell = [=, page = context.page(), isBase64 = context.isResultBase64()](const QString& text) {
        if (self && self->jsObject())
            self->jsObject()->answerPage(page, callback, text, isBase64);
    };
    return [tell](bool ok, const QString& key, const QVariant& value) {
        const QString text =
            ConvertJsonHelper::variantMapSerialize({{"ok", ok}, {"key", key}, {"value", value}});
        if (QCoreApplication* const application = QCoreApplication::instance())
            QMetaObject::invokeMethod(
                application, [=] { tell(text); }, Qt::QueuedConnection);
    };
}

void KxJSApiConfigCenterHandler::flushWrite(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (hasAll(context, {"key", "value"}))
        context.m_result["result"] =
            krt::kcc::flushWrite(parameters["key"].toString(), parameters["value"],
                                 {0, parameters["userId"].toString()}, flushResult(context));
}

void KxJSApiConfigCenterHandler::flushRemove(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (hasAll(context, {"key"}))
        context.m_result["result"] =
            krt::kcc::flushRemove(parameters["key"].toString(), {}, flushResult(context));
}

#include "moc_KxJSApiConfigCenterHandler.cpp"
