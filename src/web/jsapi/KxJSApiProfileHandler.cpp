/*
 * Registers "common.profile" and passes its calls on to the view that container() returns,
 * converting loading times and trace IDs between the view's maps and the page's JSON.
 */
#include "web/jsapi/KxJSApiProfileHandler.h"

#include "runtime/JsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/engine/KxWebViewJsApiRunner.h"
#include "web/engine/KxWebViewProfile.h"
#include "web/jsapi/HandlerUtilities.h"

#include <json/json.h>

namespace {

const corvane::PageNamespace profile("common.profile", corvane::createHandler<KxJSApiProfileHandler>);

} // namespace

KxWebViewJsApiRunner* KxJSApiProfileHandler::tracedView(KxWebViewJSContext& context) const
{
    KxWebViewJsApiRunner* const view = container();
    if (!view)
        corvane::refuseCall(context, "container is nullptr");
    return view;
}

void KxJSApiProfileHandler::getProfileInfo(KxWebViewJSContext& context)
{
    const KxWebViewJsApiRunner* const view = container();
    const KxWebViewProfile* const times = view ? view->getProfile() : nullptr;
    // Without a view or a profile, the page gets an empty object instead of a failure, unlike in
    // the functions for trace IDs.
    context.m_result["result"] = corvane::toJsonObject(times ? times->getProfileInfo() : QVariantMap());
}

void KxJSApiProfileHandler::getBrowserTraceInfo(KxWebViewJSContext& context)
{
    if (KxWebViewJsApiRunner* const view = tracedView(context))
        context.m_result["result"] = corvane::toJsonObject(view->getBrowserTraceInfo());
}

void KxJSApiProfileHandler::getBrowserTraceId(KxWebViewJSContext& context)
{
    if (KxWebViewJsApiRunner* const view = tracedView(context))
        context.m_result["result"] = corvane::toJsonObject(view->getBrowserTraceId());
}

void KxJSApiProfileHandler::setBrowserTraceId(KxWebViewJSContext& context)
{
    KxWebViewJsApiRunner* const view = tracedView(context);
    if (!view)
        return;
    QMap<QString, QString> ids;
    const QVariantMap parameters = context.getMap("params");
    // The map contains an empty string for null, but an empty string is a valid ID.
    const QJsonObject given = JsonHelper::convertStringToQJson(context.getJsonValue("params"));
    for (auto id = parameters.begin(); id != parameters.end(); ++id) {
        // For {"a":"1","b":null,"c":""}, the IDs of "a" and "c" are set and "b" is left out. The
        // JSON only serves this check; the text comes from the map.
        if (!id.key().isEmpty() && !given[id.key()].isNull())
            ids.insert(id.key(), id->toString());
    }
    // Without any usable ID, the view isn't called, and the page gets the same "failed" as when
    // the view rejects the IDs.
    context.m_result["result"] = !ids.isEmpty() && view->setBrowserTraceId(ids) ? "ok" : "failed";
}

#include "moc_KxJSApiProfileHandler.cpp"
