#include "web/jsapi/KxJSApiGlobalEventHandler.h"

#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/GlobalEventDispatcher.h"
#include "web/jsapi/PageListeners.h"

#include <json/json.h>

namespace {

const corvane::PageNamespace globalEvents("common.globalevent",
                                          corvane::createHandler<KxJSApiGlobalEventHandler>);

} // namespace

struct KxJSApiGlobalEventHandler::Private
{
    corvane::PageListeners listeners;
};

KxJSApiGlobalEventHandler::KxJSApiGlobalEventHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , d(new Private{corvane::PageListeners(jsObject)})
{}

KxJSApiGlobalEventHandler::~KxJSApiGlobalEventHandler()
{
    GlobalEventDispatcher* const dispatcher = GlobalEventDispatcher::instance();
    for (const QString& event : d->listeners.events()) {
        if (dispatcher)
            dispatcher->removeHandler(event, this);
    }
}

void KxJSApiGlobalEventHandler::notifyAll(const QString& eventName, const QString& data)
{
    if (GlobalEventDispatcher* const dispatcher = GlobalEventDispatcher::instance())
        dispatcher->notify(eventName, data);
}

void KxJSApiGlobalEventHandler::clearEvents()
{
    d->listeners.clear();
}

void KxJSApiGlobalEventHandler::reset()
{
    clearEvents();
    if (GlobalEventDispatcher* const dispatcher = GlobalEventDispatcher::instance())
        dispatcher->removeHandlerEverywhere(this);
}

void KxJSApiGlobalEventHandler::notifyAll(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    notifyAll(parameters["eventName"].toString(), parameters["data"].toString());
}

void KxJSApiGlobalEventHandler::addListener(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    _addEventListener(parameters["eventName"].toString(), parameters["callbackName"].toString(),
                      context.isResultBase64());
}

void KxJSApiGlobalEventHandler::removeListener(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    _removeEventListener(parameters["eventName"].toString(), parameters["callbackName"].toString());
}

void KxJSApiGlobalEventHandler::onNotify(const QString& eventName, const QString& data)
{
    d->listeners.call(eventName, data);
}

void KxJSApiGlobalEventHandler::_addEventListener(const QString& eventName, const QString& callbackName,
                                                  bool isBase64)
{
    d->listeners.add(eventName, callbackName, isBase64);
    if (GlobalEventDispatcher* const dispatcher = GlobalEventDispatcher::instance())
        dispatcher->addHandler(eventName, this);
}

void KxJSApiGlobalEventHandler::_removeEventListener(const QString& eventName, const QString& callbackName)
{
    d->listeners.remove(eventName, callbackName);
    GlobalEventDispatcher* const dispatcher = GlobalEventDispatcher::instance();
    if (dispatcher && !d->listeners.contains(eventName))
        dispatcher->removeHandler(eventName, this);
}

#include "moc_KxJSApiGlobalEventHandler.cpp"
