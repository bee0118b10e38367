#include "web/bridge/dispatch/KxWebViewJSObject.h"

#include "web/bridge/dispatch/CallbackScript.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/engine/KxWebViewJsApiRunner.h"
#include "web/jsapi/HandlerUtilities.h"

#include <QPointer>

#include <json/json.h>

struct KxWebViewJSObject::Private
{
    QUrl loadedPage() const { return webView ? webView->getMainFrameLoadedUrl() : QUrl(); }

    QPointer<KxWebViewJsApiRunner> webView;
};

KxWebViewJSObject::KxWebViewJSObject(QObject* parent, KxWebViewJsApiRunner* webView)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    KxWebViewJSContext::registerMetaType();
    d->webView = webView;
}

KxWebViewJSObject::~KxWebViewJSObject() = default;

void KxWebViewJSObject::setWebViewContainer(KxWebViewJsApiRunner* webView)
{
    d->webView = webView;
}

void KxWebViewJSObject::jsAsynCall(const QString& request)
{
    fromJSAsynCall(request);
}

void KxWebViewJSObject::fromJSAsynCall(const QString& request)
{
    KxWebViewJSContext context;
    context.m_result["callstatus"] = "ok";
    context.setPage(d->loadedPage());
    const char* error = nullptr;
    if (!context.parse(request)) {
        error = "input json invalid";
    } else {
        const QString method = context.getValue("method", QString()).toString();
        if (method.isEmpty()) {
            error = "input json missing 'method' field";
        } else if (metaObject()->indexOfSlot(method.toLatin1() + "(KxWebViewJSContext&)") >= 0) {
            doCallFunction(method, context);
            return;
        } else {
            error = "the method doesn't exist or the params doesn't match";
        }
    }
    corvane::refuseCall(context, error);
    publishResult(context);
}

void KxWebViewJSObject::fromJSAsynCallBase64(const QString& request)
{
    fromJSAsynCall(QString::fromUtf8(QByteArray::fromBase64(request.toUtf8())));
}

void KxWebViewJSObject::doCallFunction(const QString& method, KxWebViewJSContext& context)
{
    const QPointer<KxWebViewJSObject> self(this);
    QMetaObject::invokeMethod(this, method.toLatin1(), Qt::DirectConnection,
                              Q_ARG(KxWebViewJSContext&, context));
    if (self)
        publishResult(context);
}

void KxWebViewJSObject::publishResult(const KxWebViewJSContext& context)
{
    const QString callback = context.getValue("callback", QString()).toString();
    // If the method has shown a dialog, the view can show another page by now.
    if (!callback.isEmpty() && context.mayAnswer(d->loadedPage()))
        callbackToJS(callback, ConvertJsonHelper::jsonSerialize(context.m_result));
}

void KxWebViewJSObject::callbackToJS(const QString& callback, const QString& result)
{
    // JSON is valid JavaScript.
    const QString script = callbackScript(callback, result);
    if (d->webView && !script.isEmpty())
        d->webView->executeJavaScriptOnSite(script);
}

#include "moc_KxWebViewJSObject.cpp"
