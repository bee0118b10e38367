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

// The page's configuration, which is fetched beside the page itself, and what the page knows of this program
// from its first line on.

namespace {

constexpr int CookieDays = 7;

QString now()
{
    return QString::number(QDateTime::currentMSecsSinceEpoch());
}

// Of who is signed in, for that server alone.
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
    networkaddon::call("createNetworkManager", none, none, none, none, manager);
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
        // A page that is still to come gets it when it is there.
        if (getWebview() && !getWebview()->getMainFrameScriptUrl().isEmpty())
            injectMergeConfigData();
    });
}

void KxLumioUnifyPayDlg::initInjectJsObject(const QString& url)
{
    const auto* const page = qobject_cast<KxLumioUnifyPayJsApi*>(jsObject());
    if (!page || d->pageAddress.isEmpty())
        return;
    // There is no page yet that could be asked how far it is trusted.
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
    // As the engine writes the address.
    QString pattern = QString::fromLatin1(QUrl(url).toEncoded());
    pattern.replace('{', "%7B").replace('}', "%7D").replace('|', "%7C");
    getWebview()->addJsInjectInfo("window.injectData", script, "injectData", true, {pattern}, {});
}

void KxLumioUnifyPayDlg::injectMergeConfigData()
{
    const QByteArray data = d->mergeConfig.value("mergeConfigData").toByteArray();
    // It runs in a page that may call this program, so it has to be data and nothing else. It was fetched
    // with the account's cookies, so another site's page doesn't get it.
    if (!getWebview() || QJsonDocument::fromJson(data).isNull() ||
        corvane::siteOf(getWebview()->getMainFrameLoadedUrl()) != corvane::siteOf(QUrl(mainUrl())))
        return;
    const auto text = [this](const char* name) { return d->mergeConfig.value(name).toString(); };
    getWebview()->executeJavaScriptOnSite(
        "if (!window.injectData) { window.injectData = {};} " +
        assign("mergeConfigUrl", corvane::javaScriptLiteral(text("mergeConfigUrl"))) +
        assign("mergeConfigData", QString::fromUtf8(data)) +
        assign("mergeConfigHttpCode", text("mergeConfigHttpCode")) +
        assign("mergeConfigRequestTime", text("mergeConfigRequestTime")) +
        assign("mergeConfigRetTime", text("mergeConfigRetTime")));
    if (KxJSApiEventHandler* const events = jsObject() ? jsObject()->eventHandler() : nullptr)
        events->broadcastEventToCurrentWebview("event.payment.mergeConfigDataRet", R"({"callstatus":"ok"})");
}
