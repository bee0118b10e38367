#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include "platform/krt/kcmc.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/engine/JavaScriptText.h"
#include "web/engine/KWebViewDebugFlag.h"
#include "web/engine/KxWebViewJsApiRunner.h"

#include <QMap>
#include <QPointer>

#include <json/json.h>

struct KxWebViewJSApiHandler::Private
{
    // A handler can be registered under several names.
    QMap<QString, QPointer<KxWebViewJSApiHandler>> handlers;
    QPointer<KxWebViewAsynJSObject> jsObject;
    bool areHandlersValid = false;
    bool isAlertEnabled = KWebViewDebugFlag::IsEnableWebDebug();
};

KxWebViewJSApiHandler::KxWebViewJSApiHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    KxWebViewJSContext::registerMetaType();
    d->jsObject = jsObject;
}

KxWebViewJSApiHandler::~KxWebViewJSApiHandler() = default;

void KxWebViewJSApiHandler::initHandlers()
{
    d->areHandlersValid = true;
}

void KxWebViewJSApiHandler::setHandler(const QString& name, KxWebViewJSApiHandler* handler)
{
    if (handler == this)
        return;
    handler->setParent(this);
    const QPointer<KxWebViewJSApiHandler> former = std::exchange(d->handlers[name], handler);
    if (former != handler)
        delete former;
}

QPair<QString, KxWebViewJSApiHandler*> KxWebViewJSApiHandler::findHandler(const QString& method)
{
    if (!isHandlersValid())
        initHandlers();
    QPair<QString, KxWebViewJSApiHandler*> found;
    for (auto handler = d->handlers.begin(); handler != d->handlers.end(); ++handler) {
        const QString& name = handler.key();
        if (*handler && name.size() > found.first.size() && method.startsWith(name) &&
            method.midRef(name.size(), 1) == ".")
            found = {name, *handler};
    }
    return found;
}

bool KxWebViewJSApiHandler::isHandlersValid() const
{
    return d->areHandlersValid;
}

KxWebViewAsynJSObject* KxWebViewJSApiHandler::jsObject() const
{
    return d->jsObject;
}

void KxWebViewJSApiHandler::setJsObject(KxWebViewAsynJSObject* jsObject)
{
    d->jsObject = jsObject;
}

KxWebViewJsApiRunner* KxWebViewJSApiHandler::container() const
{
    return d->jsObject ? d->jsObject->webViewContainer() : nullptr;
}

void KxWebViewJSApiHandler::enableJsAlert(bool enable)
{
    d->isAlertEnabled = enable;
}

bool KxWebViewJSApiHandler::isJsAlertEnable() const
{
    return d->isAlertEnabled;
}

void KxWebViewJSApiHandler::jsAlert(const QString& message)
{
    if (KxWebViewJsApiRunner* view = container())
        view->executeJavaScript("(function(){alert(" + corvane::javaScriptLiteral(message) + ");}());");
}

QVariantMap KxWebViewJSApiHandler::parseContextArgs(KxWebViewJSContext& context, bool warnIfEmpty)
{
    const QVariantMap arguments = context.getMap("params");
    if (arguments.isEmpty() && warnIfEmpty && d->isAlertEnabled) {
        jsAlert(QStringLiteral("Call method %1 warning.Please put parameters into the \"params\" object.")
                    .arg(context.getValue("method", "unKnown method").toString()));
    }
    return arguments;
}

void KxWebViewJSApiHandler::disableGlobalInfoCollect(KxWebViewJSContext& context)
{
    context.m_result["result"] = !krt::kcmc::support("GlobalInfoCollect");
}

#include "moc_KxWebViewJSApiHandler.cpp"
