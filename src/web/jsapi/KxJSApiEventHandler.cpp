#include "web/jsapi/KxJSApiEventHandler.h"

#include "services/cloud/CloudClient.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/PageListeners.h"

#include <json/json.h>

namespace {

const corvane::PageNamespace events("common.event", corvane::createHandler<KxJSApiEventHandler>);

} // namespace

struct KxJSApiEventHandler::Private
{
    corvane::PageListeners listeners;
};

KxJSApiEventHandler::KxJSApiEventHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , d(new Private{corvane::PageListeners(jsObject)})
{}

KxJSApiEventHandler::~KxJSApiEventHandler() = default;

void KxJSApiEventHandler::addEventListener(const QString& eventName, const QString& callbackName,
                                           bool isBase64)
{
    d->listeners.add(eventName, callbackName, isBase64);
}

void KxJSApiEventHandler::broadcastEventToCurrentWebview(const QString& eventName, const QString& data)
{
    d->listeners.call(eventName, data);
}

void KxJSApiEventHandler::clearEvents()
{
    d->listeners.clear();
}

void KxJSApiEventHandler::addEventListener(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString event = parameters["eventName"].toString();
    addEventListener(event, parameters["callbackName"].toString(), context.isResultBase64());
    if (event.startsWith("event.payment.") || event.startsWith("event.account."))
        corvane::useCloudService();
}

void KxJSApiEventHandler::removeEventListener(KxWebViewJSContext& context)
{
    const QString event = parseContextArgs(context, true)["eventName"].toString();
    context.m_result["removedCount"] = d->listeners.remove(event);
}

void KxJSApiEventHandler::removeEventListenerByCallbackName(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString event = parameters["eventName"].toString();
    const QString callback = parameters["callbackName"].toString();
    if (event.isEmpty() || callback.isEmpty())
        context.m_result["callstatus"] = "error";
    else
        context.m_result["removedCount"] = d->listeners.remove(event, callback);
}

void KxJSApiEventHandler::broadcastEvent(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    broadcastEventToCurrentWebview(parameters["eventName"].toString(), parameters["data"].toString());
}

void corvane::tellPage(const KxWebViewJSApiHandler& handler, const QString& event, const QString& text)
{
    KxWebViewAsynJSObject* const page = handler.jsObject();
    KxJSApiEventHandler* const listeners = page ? page->eventHandler() : nullptr;
    if (!listeners)
        return;
    const bool isOwn = page->getSecurityLevel() <= KxWebViewSecurity_Own;
    listeners->broadcastEventToCurrentWebview(event, isOwn ? text : eventForStranger(event, text));
}

#include "moc_KxJSApiEventHandler.cpp"
