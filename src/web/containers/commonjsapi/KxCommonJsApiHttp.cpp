#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "runtime/JsonHelper.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageRequests.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/commonjsapi/KCheckNetworkHelper.h"
#include "web/containers/commonjsapi/KxCommonJsApiPrivate.h"

#include <QNetworkCookie>
#include <QNetworkCookieJar>

#include <json/json.h>

// The functions of KxCommonJsApi that send HTTP requests for pages.

namespace corvane {

namespace {

PageCallError outcomeOf(const KCommonHttpAccess& access)
{
    if (access.isNetworkError())
        return PageCall_NetworkError;
    return access.isTimeout() ? PageCall_NetworkTimeout : PageCall_Success;
}

// Sets a cookie in the list. If value is empty, removes it.
void updateCookieData(const QByteArray& name, const QString& value, QList<QNetworkCookie>& list)
{
    list.erase(std::remove_if(list.begin(), list.end(),
                              [&](const QNetworkCookie& cookie) { return cookie.name() == name; }),
               list.end());
    if (!value.isEmpty())
        list << QNetworkCookie(name, value.toUtf8());
}

// Adds the call's callback to the arguments, because pages can name it among the parameters or beside them.
QVariantMap withCallback(QVariantMap arguments, const KxWebViewJSContext& context)
{
    if (!arguments.isEmpty() && !arguments.contains("callback"))
        arguments["callback"] = context.getValue("callback", QString());
    return arguments;
}

// Reads the JSON of a reply. Anything but a comment after the value makes it invalid.
bool parseBody(Json::Value& value, const QByteArray& body)
{
    Json::CharReaderBuilder builder;
    builder["allowTrailingCommas"] = false;
    builder["failIfExtra"] = true;
    const std::string text = body.constData();
    try {
        const std::unique_ptr<Json::CharReader> reader(builder.newCharReader());
        return reader->parse(text.data(), text.data() + text.size(), &value, nullptr);
    } catch (const std::exception&) {
        return false;
    }
}

} // namespace

QNetworkAccessManager& KxCommonJsApi::network()
{
    return d->networks[callingSite()];
}

void KxCommonJsApi::httpGet(KxWebViewJSContext& context)
{
    const QVariantMap arguments = withCallback(parseContextArgs(context), context);
    if (isSendable("GET", arguments))
        httpAction(arguments, [](auto& network, const auto& request) { return network.get(request); });
}

void KxCommonJsApi::httpPost(KxWebViewJSContext& context)
{
    const QVariantMap arguments = withCallback(parseContextArgs(context), context);
    if (!isSendable("POST", arguments))
        return;
    const QVariant data = arguments.value("data");
    const QByteArray body =
        arguments.value("bRawData").toBool() ? data.toString().toUtf8() : formText(data.toMap()).toUtf8();
    httpAction(arguments, [=](auto& network, const auto& request) { return network.post(request, body); });
}

void KxCommonJsApi::httpDelete(KxWebViewJSContext& context)
{
    const QVariantMap arguments = withCallback(parseContextArgs(context), context);
    if (isSendable("DELETE", arguments))
        httpAction(arguments,
                   [](auto& network, const auto& request) { return network.deleteResource(request); });
}

// Returns whether the request can be sent. If it is refused, calls the page's callback; if there are no
// arguments, does nothing.
bool KxCommonJsApi::isSendable(const QByteArray& method, const QVariantMap& arguments)
{
    if (arguments.isEmpty())
        return false;
    const QUrl url(arguments.value("url").toString());
    const QVariantMap headers = arguments.value("header").toMap();
    const QVariantMap cookies = arguments.value("cookie").toMap();
    if (isPageRequestAllowed(url) && maySend(callingStranger(), url, method, headers, cookies) &&
        areSoundHeaders(headers) && areSoundHeaders(cookies) &&
        (callingStranger().isEmpty() || !d->strangersRequests[callingSite()].isFull()))
        return true;
    const QString callback = arguments.value("callback").toString();
    if (!callback.isEmpty()) {
        callbackToJS(callback,
                     formatResult(QVariantMap{{"error_code", errorCodeString(PageCall_InvalidParameter)},
                                              {"network_error_code", 0}}),
                     true);
    }
    return false;
}

QNetworkRequest KxCommonJsApi::getNetRequest(const QVariantMap& arguments)
{
    const QUrl url(arguments.value("url").toString());
    QNetworkRequest request(url);
    if (const QVariantMap cookies = arguments.value("cookie").toMap(); !cookies.isEmpty()) {
        QNetworkCookieJar* const jar = network().cookieJar();
        const QList<QNetworkCookie> before = jar->cookiesForUrl(url);
        QList<QNetworkCookie> list = before;
        for (auto cookie = cookies.begin(); cookie != cookies.end(); ++cookie) {
            if (!cookie.key().isEmpty())
                updateCookieData(cookie.key().toUtf8(), cookie.value().toString(), list);
        }
        // The jar would store a changed cookie beside the old one if a server has set that for a whole
        // domain.
        for (const QNetworkCookie& cookie : before) {
            if (!list.removeOne(cookie))
                jar->deleteCookie(cookie);
        }
        jar->setCookiesFromUrl(list, url);
    }
    addAskingPage(request, callingStranger());
    setPageHeaders(request, arguments.value("header").toMap(), callingStranger());
    if (krt::product::isHttpsSecurityBypass())
        acceptAllCertificates(request);
    return request;
}

void KxCommonJsApi::httpAction(const QVariantMap& arguments, const SendRequest& send)
{
    QElapsedTimer sinceCall;
    sinceCall.start();
    const auto begin = [=, &network = network(), request = getNetRequest(arguments), page = callingPage(),
                        stranger = callingStranger()] {
        auto* const access = new KCommonHttpAccess(
            send(network, request), arguments.value("callback").toString(),
            arguments.value("type", "json").toString(), arguments.value("timeout").toInt());
        access->setPage(page);
        access->setStranger(stranger);
        connect(access, &KCommonHttpAccess::done, this,
                [=](KCommonHttpAccess* done) { answerCaller(sinceCall, [=] { onHttpAccessDone(done); }); });
        addHttpAccess(access);
        httpGo(access, arguments);
        return access;
    };
    if (callingStranger().isEmpty())
        begin();
    else
        d->strangersRequests[callingSite()].add(limits::lengthOf(arguments), begin);
}

void KxCommonJsApi::httpGo(QObject* access, const QVariantMap&)
{
    if (auto* const http = qobject_cast<KCommonHttpAccess*>(access))
        http->go();
}

void KxCommonJsApi::httpDelayGo(QObject* access, bool addToWaitControl)
{
    auto* const http = qobject_cast<KCommonHttpAccess*>(access);
    if (!http)
        return;
    if (addToWaitControl)
        http->add2WaitControl();
    QMetaObject::invokeMethod(http, &KCommonHttpAccess::go, Qt::QueuedConnection);
}

void KxCommonJsApi::addHttpAccess(KCommonHttpAccess* access)
{
    if (std::find(d->accesses.begin(), d->accesses.end(), access) == d->accesses.end())
        d->accesses.push_back(access);
}

void KxCommonJsApi::releaseHttpAccess(KCommonHttpAccess* access)
{
    const auto found = std::find(d->accesses.begin(), d->accesses.end(), access);
    if (found == d->accesses.end())
        return;
    d->accesses.erase(found);
    access->deleteLater();
}

void KxCommonJsApi::onHttpAccessDone(KCommonHttpAccess* access)
{
    handleHttpAccess(access);
    releaseHttpAccess(access);
}

void KxCommonJsApi::handleHttpAccess(KCommonHttpAccess* access)
{
    if (!access || access->callback().isEmpty())
        return;
    int outcome = outcomeOf(*access);
    const bool isJson = access->type() == "json";
    if (!isJson && outcome == PageCall_Success) {
        answerPage(access->page(), access->callback(), access->result());
        return;
    }
    QVariantMap answer{{"network_error_code", int(access->networkErrorCode())}};
    if (isJson) {
        Json::Value body;
        if (outcome == PageCall_Success && !parseBody(body, access->rawResult())) {
            body = Json::Value();
            outcome = PageCall_InvalidJson;
        }
        answer["data"] = ConvertJsonHelper::jsonToVariant(body);
    }
    answer["error_code"] = errorCodeString(outcome);
    answerPage(access->page(), access->callback(), formatResult(answer));
}

void KxCommonJsApi::startHttpAccessTimer()
{
    KCommonHttpAccess::startWaitingTimers();
}

void KxCommonJsApi::stopHttpAccessTimer()
{
    KCommonHttpAccess::stopWaitingTimers();
}

void KxCommonJsApi::checkNetwork(KxWebViewJSContext& context)
{
    const QVariantMap arguments = withCallback(parseContextArgs(context), context);
    if (krt::kcmc::support("ChineseDomain") && !arguments.isEmpty())
        checkNetworkUrl(krt::kcmc::value("NetworkState", "ProbeUrl"), arguments.value("timeout").toInt(),
                        arguments.value("callback").toString());
}

void KxCommonJsApi::checkNetworkUrl(KxWebViewJSContext& context)
{
    const QVariantMap arguments = withCallback(parseContextArgs(context), context);
    if (!arguments.isEmpty())
        checkNetworkUrl(arguments.value("url").toString(), arguments.value("timeout").toInt(),
                        arguments.value("callback").toString());
}

void KxCommonJsApi::checkNetworkUrl(const QString& url, int timeout, const QString& callback)
{
    const QList<KCheckNetworkHelper*> checks = findChildren<KCheckNetworkHelper*>();
    const bool isFlood = !callingStranger().isEmpty() &&
                         std::count_if(checks.begin(), checks.end(), [this](const auto* check) {
                             return siteOf(check->page()) == siteOf(callingPage());
                         }) >= limits::MostNetworkChecks;
    if (isFlood || !isPageRequestAllowed(QUrl(url))) {
        callbackToJS(callback, formatResult(false), true);
        return;
    }
    QNetworkRequest request{QUrl(url)};
    // Any server may reply, so the request must not contain cookies or passwords.
    acceptAllCertificates(request);
    refuseCompression(request);
    for (const auto attribute :
         {QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::CookieSaveControlAttribute,
          QNetworkRequest::AuthenticationReuseAttribute})
        request.setAttribute(attribute, QNetworkRequest::Manual);
    auto* const checker = new KCheckNetworkHelper(this);
    checker->setPage(callingPage());
    checker->setStranger(callingStranger());
    connect(checker, &KCheckNetworkHelper::checkResult, this, &KxCommonJsApi::onCheckNetworkUrl);
    checker->start(network().get(request), callback, timeout);
}

void KxCommonJsApi::onCheckNetworkUrl(KCheckNetworkHelper* checker, bool ok, const QString& callback)
{
    answerPage(checker->page(), callback, formatResult(ok));
    checker->deleteLater();
}

} // namespace corvane
