#include "net/NetworkAddOn.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/commonjsapi/CommonWebInformation.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlgPrivate.h"
#include "web/containers/webdialogs/KxLumioUnifyPayJsApi.h"
#include "web/containers/webdialogs/PurchaseAddress.h"
#include "web/engine/JavaScriptText.h"
#include "web/jsapi/KxJSApiEventHandler.h"

#include <QDateTime>
#include <QJsonDocument>
#include <QNetworkCookie>

// The functions of KxLumioUnifyPayDlg for the page's configuration, which is requested while the page loads,
// and for the data that the page has from the start.

namespace {

constexpr int CookieDays = 7;

QString now()
{
    return QString::number(QDateTime::currentMSecsSinceEpoch());
}

// Returns the session cookies of the signed-in user, for this server only.
QList<QNetworkCookie> accountCookies(const QUrl& url)
{
    kacctoutsdk::IAccount* const account = url.scheme() == "https" ? corvane::currentAccount() : nullptr;
    QList<QNetworkCookie> cookies;
    const QString text = account ? account->cookie() : QString();
    for (const QString& part : text.split(';')) {
        const QStringList pieces = part.split('=');
        if (pieces.size() != 2 || pieces.contains(QString()))
            continue;
        QNetworkCookie cookie(pieces[0].toUtf8(), pieces[1].toUtf8());
        cookie.setExpirationDate(QDateTime::currentDateTime().addDays(CookieDays));
        cookie.setSecure(true);
        cookie.setDomain(url.host());
        cookie.setPath("/");
        cookie.setHttpOnly(true);
        cookies << cookie;
    }
    return cookies;
}

QString assign(const char* name, const QString& value)
{
    return QStringLiteral("window.injectData.%1=%2;").arg(QLatin1String(name), value);
}

} // namespace

void KxLumioUnifyPayDlg::getMergeConfigRequestInfo(QVariantMap& information) const
{
    information = d->mergeConfig;
}

void KxLumioUnifyPayDlg::requestMergeConfig(const QString& pageUrl)
{
    d->mergeConfig.clear();
    d->network.reset();
    const QUrl url = purchase::getRequestUrl(pageUrl);
    if (url.isEmpty() || !networkaddon::load())
        return;
    INetworkManager* manager = nullptr;
    const QString none;
    networkaddon::call<decltype(createNetworkManager)>("createNetworkManager", none, none, none, none,
                                                       manager);
    d->network.reset(manager);
    std::unique_ptr<INetworkRequest> request = manager ? manager->createGetRequest(url) : nullptr;
    if (!request)
        return;
    request->setCookies(accountCookies(url));
    d->mergeConfig["mergeConfigUrl"] = url.toString();
    d->mergeConfig["mergeConfigRequestTime"] = now();
    manager->sendGetRequest(std::move(request), [this](INetworkReply* reply) {
        if (reply->errorType() != 0)
            return;
        d->mergeConfig["mergeConfigData"] = reply->body();
        d->mergeConfig["mergeConfigHttpCode"] = QString::number(reply->statusCode());
        d->mergeConfig["mergeConfigRetTime"] = now();
        // If the page hasn't loaded yet, it gets the data when it has.
        if (getWebview() && !getWebview()->getMainFrameScriptUrl().isEmpty())
            injectMergeConfigData();
    });
}

void KxLumioUnifyPayDlg::initInjectJsObject(const QString& url)
{
    const auto* const page = qobject_cast<KxLumioUnifyPayJsApi*>(jsObject());
    if (!page || d->pageAddress.isEmpty())
        return;
    // There is no page yet whose trust could be checked, so its URL decides.
    const QVariantMap information = corvane::isTrustedPage(QUrl(url))
                                        ? page->getAppInfo()
                                        : corvane::withoutIdentifiers(page->getAppInfo());
    QString script =
        "window.injectData={};" + assign("getAppInfo", page->formatResult(information)) +
        assign("querySupportInterface", page->formatResult(KxLumioUnifyPayJsApi::supportedInterfaces())) +
        assign("startTimeStamp", QString::number(d->startTime)) +
        assign("browserCreatedTimeStamp", QString::number(d->browserCreatedTime));
    if (d->mergeConfig.contains("mergeConfigUrl"))
        script +=
            assign("mergeConfigUrl", corvane::javaScriptLiteral(d->mergeConfig["mergeConfigUrl"].toString()));
    // The pattern must match the URL as the engine encodes it.
    QString pattern = QString::fromLatin1(QUrl(url).toEncoded());
    pattern.replace('{', "%7B").replace('}', "%7D").replace('|', "%7C");
    getWebview()->addJsInjectInfo("window.injectData", script, "injectData", true, {pattern}, {});
}

void KxLumioUnifyPayDlg::injectMergeConfigData()
{
    const QByteArray data = d->mergeConfig.value("mergeConfigData").toByteArray();
    // The data becomes part of a script in a page that can call this program, so it must be valid JSON. It
    // was requested with the account's cookies, so pages of other sites must not get it.
    if (!getWebview() || !jsObject() || QJsonDocument::fromJson(data).isNull() ||
        !jsObject()->isOfMainSite(getWebview()->getMainFrameLoadedUrl()))
        return;
    const auto text = [this](const char* name) { return d->mergeConfig.value(name).toString(); };
    getWebview()->executeJavaScriptOnSite(
        "if (!window.injectData) { window.injectData = {};} " +
        assign("mergeConfigUrl", corvane::javaScriptLiteral(text("mergeConfigUrl"))) +
        assign("mergeConfigData", QString::fromUtf8(data)) +
        assign("mergeConfigHttpCode", text("mergeConfigHttpCode")) +
        assign("mergeConfigRequestTime", text("mergeConfigRequestTime")) +
        assign("mergeConfigRetTime", text("mergeConfigRetTime")));
    if (KxJSApiEventHandler* const events = jsObject()->eventHandler())
        events->broadcastEventToCurrentWebview("event.payment.mergeConfigDataRet", R"({"callstatus":"ok"})");
}
