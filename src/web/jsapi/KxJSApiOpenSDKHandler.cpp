#include "web/jsapi/KxJSApiOpenSDKHandler.h"

#include "platform/download/HttpRequest.h"
#include "runtime/JsonHelper.h"
#include "services/account/AuthorizedRequest.h"
#include "services/domains/ServiceDomains.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/bridge/dispatch/PageRequests.h"
#include "web/jsapi/KxJSApiOpenSDKHandler_Account.h"
#include "web/jsapi/KxJSApiOpenSDKHandler_Pay.h"

#include <QUrl>

namespace {

const corvane::PageNamespace openSdk("common.opensdk", corvane::createHandler<KxJSApiOpenSDKHandler>);

// Returns the platform's reply, with "callstatus" for whether it has succeeded.
QJsonObject answerFrom(const platform::HttpAnswer& answer)
{
    QJsonObject object = JsonHelper::convertByteArrayToQJson(answer.body);
    const bool isGood = !object.isEmpty() && object.value("result").toInt() == 0 &&
                        (answer.isGood() || object.contains("result"));
    object["callstatus"] = isGood ? "ok" : "error";
    return object;
}

} // namespace

KxJSApiOpenSDKHandler::KxJSApiOpenSDKHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , m_handlers{{"pay", new KxJSApiOpenSDKHandler_Pay(this, jsObject)},
                 {"account", new KxJSApiOpenSDKHandler_Account(this, jsObject)}}
{}

KxJSApiOpenSDKHandler::~KxJSApiOpenSDKHandler() = default;

void KxJSApiOpenSDKHandler::call(KxWebViewJSContext& context)
{
    corvane::reportCallInfo("common.opensdk.call", container());
    const QUrl url(parseContextArgs(context, true)["url"].toString(), QUrl::TolerantMode);
    const QByteArray method = url.path(QUrl::FullyDecoded).mid(1).toLatin1();
    KxWebViewJSApiHandler* const handler = m_handlers.value(url.host(QUrl::FullyDecoded));
    if (handler && handler->metaObject()->indexOfSlot(method + "(KxWebViewJSContext&)") >= 0)
        QMetaObject::invokeMethod(handler, method, Qt::DirectConnection, Q_ARG(KxWebViewJSContext&, context));
}

void KxJSApiOpenSDKHandler::authorize(KxWebViewJSContext& context)
{
    corvane::reportCallInfo("common.opensdk.authorize", container());
    const QString callback = context.getValue("callback", QString()).toString();
    QVariantMap parameters = parseContextArgs(context, true);
    if (callback.isEmpty() || parameters.isEmpty())
        return;
    parameters.remove("response_type");
    const QString query = parameters.isEmpty() ? QString() : '&' + corvane::formText(parameters);
    const QUrl url(corvane::domainUrl("openapi") + "/oauthapi/v2/authorize?response_type=code" + query);
    auto* const question =
        new platform::HttpRequest(corvane::authorizedRequest(QNetworkRequest(url), "GET"), this);
    connect(question, &platform::HttpRequest::finished, this,
            [=, page = context.page()](const platform::HttpAnswer& answer) {
                question->deleteLater();
                jsObject()->answerPage(page, callback, JsonHelper::convertQJsonToString(answerFrom(answer)),
                                       false);
            });
    question->get();
}

#include "moc_KxJSApiOpenSDKHandler.cpp"
