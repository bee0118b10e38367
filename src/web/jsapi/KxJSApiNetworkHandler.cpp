#include "web/jsapi/KxJSApiNetworkHandler.h"

#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "runtime/JsonHelper.h"
#include "services/account/AccountClient.h"
#include "services/account/IAuthProvider.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/bridge/dispatch/PageRequestQueue.h"
#include "web/bridge/dispatch/PageRequests.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KxJSHttpAccess.h"
#include "web/jsapi/KxJSZarnHttpRequest.h"

#include <json/json.h>

#include <QJsonDocument>
#include <QJsonObject>
#include <QMetaEnum>
#include <QNetworkAccessManager>

#include <map>

// Requests to servers. The addresses of the suite's services are in KxJSApiNetworkDomains.cpp.

namespace {

const corvane::PageNamespace network("common.network", corvane::createHandler<KxJSApiNetworkHandler>);

constexpr int UsualTimeout = 10000;

bool isUnsupportedServer(const QString& url)
{
    return QUrl(url).host(QUrl::FullyDecoded).endsWith(".cn", Qt::CaseInsensitive) &&
           !krt::kcmc::support("JSCNRequest");
}

// Replaces the public address of a service, which pages know, by that of the company's own server, if it has
// one.
QString withCustomDomain(const QString& address)
{
    const KDomainMgr* const domains = corvane::domainMgr();
    if (!domains || !domains->isUseCustomDomain())
        return address;
    const QUrl url(address);
    const QString base = url.scheme() + "://" + url.host(QUrl::FullyDecoded);
    const QString service = domains->getServiceName(base);
    const QString custom = service.isEmpty() ? QString() : domains->getDomainUrl(service);
    return custom.isEmpty() ? address : QString(address).replace(base, custom);
}

// Returns the body of a request. An object becomes a form; other data must be a string.
QByteArray formOf(const QVariant& data)
{
    return (data.userType() == QMetaType::QVariantMap ? corvane::formText(data.toMap()) : data.toString())
        .toUtf8();
}

// Returns the body of a PATCH request. An object's values become strings.
QByteArray patchOf(const QVariant& data)
{
    if (data.userType() != QMetaType::QVariantMap)
        return data.toString().toUtf8();
    QJsonObject texts;
    const QVariantMap values = data.toMap();
    for (auto value = values.begin(); value != values.end(); ++value)
        texts.insert(value.key(), value.value().toString());
    return QJsonDocument(texts).toJson(QJsonDocument::Compact);
}

QVariantMap withLanguage(QVariantMap headers)
{
    constexpr char Name[] = "X-Client-Lang";
    constexpr int WebFormat = 2;
    if (krt::kcmc::support("AppendMultiLangHttpHeader") && !headers.contains(Name))
        headers.insert(Name, krt::i18n::language(WebFormat));
    return headers;
}

// Adds the page's cookies to the request, and the user's session if the page is one of the suite's own.
void authorize(QNetworkRequest& request, const QString& method, QNetworkCookieJar* jar,
               const QVariantMap& cookies, const QVariantMap& headers, bool isOwnPage)
{
    kacctoutsdk::KAccountSdkProxy* const accounts = corvane::accountSdk();
    kacctoutsdk::IAuthProvider* const provider = accounts ? accounts->getAuthProvider() : nullptr;
    const QUrl url = request.url();
    if (provider && provider->mergeCookies(jar, cookies, url) &&
        provider->mergeHeaderCookies(jar, headers, url) && isOwnPage && provider->fillCookieJar(jar, url))
        provider->completeRequest(&request, method, url);
}

QNetworkReply* start(QNetworkAccessManager& manager, const QNetworkRequest& request, const QByteArray& verb,
                     const QByteArray& body)
{
    if (verb == "GET")
        return manager.get(request);
    if (verb == "POST")
        return manager.post(request, body);
    if (verb == "PUT")
        return manager.put(request, body);
    return verb == "DELETE" && body.isEmpty() ? manager.deleteResource(request)
                                              : manager.sendCustomRequest(request, verb, body);
}

void addNetworkError(Json::Value& answer, int code)
{
    const char* const name = QMetaEnum::fromType<QNetworkReply::NetworkError>().valueToKey(code);
    answer["networkerrorcode"] = code;
    answer["networkerrorstring"] = name ? name : "";
}

void addBody(Json::Value& answer, const QString& body, bool toJson)
{
    Json::Value object;
    // The JSON reader stops after the first object and would ignore anything behind it.
    const bool isObject = toJson && QJsonDocument::fromJson(body.toUtf8()).isObject();
    if (isObject && JsonHelper::parseJsonString(object, body))
        answer["data"] = object;
    else
        answer["data"] = body.toStdString();
}

} // namespace

struct KxJSApiNetworkHandler::Private
{
    // Both are keyed by KxWebViewAsynJSObject::callingSite(), so that sites don't share cookies.
    std::map<QString, QNetworkAccessManager> networks;
    std::map<QString, corvane::PageRequestQueue> strangersRequests;
};

KxJSApiNetworkHandler::KxJSApiNetworkHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , d(std::make_unique<Private>())
{}

KxJSApiNetworkHandler::~KxJSApiNetworkHandler() = default;

void KxJSApiNetworkHandler::httpRequest(KxWebViewJSContext& context)
{
    static const QMap<QString, QByteArray> verbs = {
        {"get", "GET"}, {"post", "POST"}, {"put", "PUT"}, {"patch", "PATCH"}, {"delete", "DELETE"}};
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString address = withCustomDomain(parameters["url"].toString());
    if (isUnsupportedServer(address))
        return corvane::failCall(context, "unsupported server: cn");
    const QByteArray verb = verbs.value(parameters["type"].toString());
    if (!verb.isEmpty() && !send(verb, address, parameters, context))
        context.m_result["errormsg"] =
            corvane::pageCallErrorName(corvane::PageCall_InvalidParameter).toStdString();
}

bool KxJSApiNetworkHandler::send(const QByteArray& verb, const QString& address,
                                 const QVariantMap& parameters, const KxWebViewJSContext& context)
{
    const QVariant data = parameters["data"];
    const int timeout = parameters.value("timeout", UsualTimeout).toInt();
    const QVariantMap cookies = parameters["cookie"].toMap();
    const QVariantMap ownHeaders = parameters["header"].toMap();
    const QUrl stranger = jsObject()->callingStranger();
    const QVariantMap headers = withLanguage(ownHeaders);
    const QString query = verb == "GET" ? corvane::formText(data.toMap()) : QString();
    QNetworkRequest request(QUrl(corvane::withQuery(address, query), QUrl::TolerantMode));
    corvane::addAskingPage(request, stranger);
    if (verb == "PATCH")
        request.setHeader(QNetworkRequest::ContentTypeHeader, "application/json");
    const QString site = jsObject()->callingSite();
    if (timeout < 1 || (!stranger.isEmpty() && d->strangersRequests[site].isFull()) ||
        context.getValue("callback", QString()).toString().isEmpty() ||
        !corvane::isPageRequestAllowed(request.url()) || !corvane::areSoundHeaders(cookies) ||
        !corvane::maySend(stranger, request.url(), verb, ownHeaders, cookies) ||
        !corvane::setPageHeaders(request, headers, stranger))
        return false;
    if (krt::product::isHttpsSecurityBypass())
        corvane::acceptAllCertificates(request);
    QNetworkAccessManager& network = d->networks[site];
    authorize(request, verb, network.cookieJar(), cookies, headers, stranger.isEmpty());

    const QByteArray body = verb == "GET" ? QByteArray() : verb == "PATCH" ? patchOf(data) : formOf(data);
    const auto send = [=, &network, call = context.withoutParameters(),
                       toJson = parameters.value("toJson", true).toBool()] {
        auto* const access = new KxJSHttpAccess(start(network, request, verb, body), call, timeout, toJson);
        access->setParent(this);
        access->setStranger(stranger);
        connect(access, &KxJSHttpAccess::done, this, &KxJSApiNetworkHandler::onHttpAccessDone);
        access->startTimer();
        return access;
    };
    if (stranger.isEmpty())
        send();
    else
        d->strangersRequests[site].add(corvane::limits::lengthOf(parameters), send);
    return true;
}

void KxJSApiNetworkHandler::onHttpAccessDone(KxJSHttpAccess* access)
{
    access->deleteLater();
    Json::Value& answer = access->call().m_result;
    answer["callstatus"] = access->isTimeout() || access->isNetworkError() ? "error" : "ok";
    if (access->isTimeout())
        answer["errormsg"] = corvane::pageCallErrorName(corvane::PageCall_NetworkTimeout).toStdString();
    else
        answer["statuscode"] = access->statusCode();
    if (access->isNetworkError()) {
        answer["errormsg"] = corvane::pageCallErrorName(corvane::PageCall_NetworkError).toStdString();
        addNetworkError(answer, access->networkErrorCode());
    }
    addBody(answer, access->result(), access->isToJson());
    jsObject()->publishResult(access->call());
}

void KxJSApiNetworkHandler::httpRequestZarn(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const auto text = [&](const char* name) { return parameters[name].toString(); };
    if (text("url").isEmpty() && text("host").isEmpty())
        return corvane::failCall(context, "url and host art empty");
    if (isUnsupportedServer(text("url")))
        return corvane::failCall(context, "unsupported server: cn");
    if (text("method").isEmpty())
        return corvane::failCall(context, "method is empty");
    auto* const request =
        new KxJSZarnHttpRequest({text("method"), text("url"), text("host"), text("api"), text("params"),
                                 parameters["auth_type"].toInt(), text("data"), text("content_type"),
                                 text("header"), parameters["timeout"].toInt(), text("request_key")});
    const bool toJson = parameters.value("toJson", true).toBool();
    const auto answer = [this, toJson, call = context](KxJSZarnHttpRequest* done) mutable {
        Json::Value& result = call.m_result;
        result["callstatus"] = done->isSuccess() ? "ok" : "error";
        result["statuscode"] = done->statusCode();
        result["datatype"] = done->contentType().toStdString();
        addBody(result, done->contentData(), toJson);
        if (done->isNetworkError())
            addNetworkError(result, done->networkErrorCode());
        jsObject()->publishResult(call);
    };
    connect(request, &KxJSZarnHttpRequest::done, this, answer);
    request->send();
}

#include "moc_KxJSApiNetworkHandler.cpp"
