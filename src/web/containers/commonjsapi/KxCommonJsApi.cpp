#include "web/containers/commonjsapi/KxCommonJsApi.h"

#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "web/bridge/dispatch/CallbackScript.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageRequests.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/commonjsapi/CommonWebInformation.h"
#include "web/containers/commonjsapi/KxCommonJsApiPrivate.h"
#include "web/engine/JavaScriptText.h"
#include "web/engine/KxWebViewJsApiRunner.h"

#include <QMetaProperty>

#include <json/json.h>

namespace corvane {

using kacctoutsdk::KAccountSdkProxy;

KxCommonJsApi::KxCommonJsApi(KxWebViewJsApiRunner* webView)
    : KxWebViewAsynJSObject(webView, webView)
    , d(std::make_unique<Private>())
{
    KAccountSdkProxy* const account = accountSdk();
    if (account && account->isEnable(CommonWebScene)) {
        for (const auto signal : {&KAccountSdkProxy::currentAccountChanged,
                                  &KAccountSdkProxy::userInfoChanged, &KAccountSdkProxy::companyInfoChanged})
            connect(account, signal, this, &KxCommonJsApi::onSdkUserInfoChange);
        connect(account, &KAccountSdkProxy::memberInfoChanged, this, &KxCommonJsApi::onSdkMemberInfoChange);
        return;
    }
    if (KCloudSvrProxy* const cloud = cloudService()) {
        connect(cloud, &KCloudSvrProxy::userInfoChange, this, [this](int kind) { onUserInfoChange(kind); });
        connect(cloud, &KCloudSvrProxy::sigVipInfoChanged, this, &KxCommonJsApi::onVipInfoChange);
    }
}

KxCommonJsApi::~KxCommonJsApi()
{
    d->storage.unInit();
}

void KxCommonJsApi::init()
{
    d->storage.init(getLocalStoragePath());
    // The namespace "common.skin" reads this property.
    setProperty("skinConfigPath", getSkinConfigPath());
}

void KxCommonJsApi::jsConnect()
{
    if (KxWebViewJsApiRunner* const view = webViewContainer())
        view->setJavaScriptObject(getExternalName(), this);
}

void KxCommonJsApi::setMainPage(const QUrl& page)
{
    d->mainPage = page;
    d->redirectedPage.clear();
}

void KxCommonJsApi::setRedirectedPage(const QUrl& page)
{
    // The suite's own pages can store secrets as properties. Another site mustn't get them if it opens such a
    // page by a redirect.
    if (isTrustedPage(page) && !isTrustedPage(d->mainPage))
        d->mainPage = page;
    d->redirectedPage = page;
}

bool KxCommonJsApi::isOfMainSite(const QUrl& page) const
{
    return d->mainPage.isEmpty() || mayOpenEachOther(page, d->mainPage) ||
           (!d->redirectedPage.isEmpty() && mayOpenEachOther(page, d->redirectedPage));
}

bool KxCommonJsApi::isMainSite() const
{
    return isOfMainSite(callingPage());
}

QString KxCommonJsApi::getExternalName()
{
    return "external";
}

QString KxCommonJsApi::getLocalStoragePath()
{
    return {};
}

QString KxCommonJsApi::getSkinConfigPath()
{
    return {};
}

void KxCommonJsApi::jsAsynCall(const QString& request)
{
    dispatchJsonMethod(request);
}

void KxCommonJsApi::dispatchJsonMethod(const QString& request)
{
    fromJSAsynCallBase64(request);
}

void KxCommonJsApi::cefInitialize(const QString&)
{
    KxWebViewJsApiRunner* const view = webViewContainer();
    if (!view || view->getImplementationType() != KxWebView_Cef)
        return;
    QVariantMap properties;
    for (int index = 0; index < metaObject()->propertyCount(); ++index) {
        const QMetaProperty property = metaObject()->property(index);
        if (property.isReadable())
            properties[property.name()] = property.read(this);
    }
    if (getSecurityLevel() > KxWebViewSecurity_Own)
        properties["appInfo"] = withoutIdentifiers(properties["appInfo"].toMap());
    const QString name = "window." + getExternalName();
    view->executeJavaScriptOnSite(name + '=' + ConvertJsonHelper::variantMapSerialize(properties) + ';' +
                                  name +
                                  ".jsAsynCall=function(jsonIn){window.cefQuery({"
                                  "request:'jsAsynCall(\"'+jsonIn+'\")',persistent:false});}");
}

int KxCommonJsApi::getDelayCloseTime() const
{
    return d->delayCloseTime;
}

QVariantMap KxCommonJsApi::parseContextArgs(KxWebViewJSContext& context)
{
    const QVariantMap parameters = context.getMap("params");
    return parameters.isEmpty() ? context.convertToMap() : parameters;
}

bool KxCommonJsApi::checkParams(const QStringList& names, const QVariantMap& params) const
{
    return std::all_of(names.begin(), names.end(),
                       [&](const QString& name) { return params.contains(name); });
}

void KxCommonJsApi::setResult(KxWebViewJSContext& context, const QVariantMap& value)
{
    setResult(context, ConvertJsonHelper::variantMapToJson(value));
}

void KxCommonJsApi::setResult(KxWebViewJSContext& context, const QVariant& value)
{
    setResult(context, ConvertJsonHelper::variantToJson(value));
}

void KxCommonJsApi::setResult(KxWebViewJSContext& context, const Json::Value& value)
{
    context.m_result["result"] = value;
}

QString KxCommonJsApi::formatResult(const QString& key, const QVariant& value) const
{
    return ConvertJsonHelper::variantMapSerialize({{key, value}});
}

QString KxCommonJsApi::formatResult(const QVariant& value) const
{
    return formatResult("result", value);
}

QString KxCommonJsApi::errorCodeString(int code) const
{
    return pageCallErrorName(code);
}

bool KxCommonJsApi::mayNameFunction(const QString& function) const
{
    return getSecurityLevel() <= KxWebViewSecurity_Own || !function.contains('.');
}

void KxCommonJsApi::onCallBackToJs(const QString& function, const QString& text)
{
    // Only the suite's own pages may name functions of objects.
    if (function.contains('.')) {
        callbackToJS(function, text, true);
        return;
    }
    const QString argument = javaScriptLiteral(QString::fromLatin1(text.toUtf8().toBase64()));
    const QString script = strangersCallbackScript(function, argument);
    if (KxWebViewJsApiRunner* const view = script.isEmpty() ? nullptr : webViewContainer())
        view->executeJavaScriptOnSite(script);
}

void KxCommonJsApi::onLumioUnifyPayNotifyBoardcast(const QString& function, const QString& text)
{
    onCallBackToJs(function, text);
}

void KxCommonJsApi::onBoardcastCustomMessage(const QString&, const QString&) {}

void KxCommonJsApi::showPayCommercialDlg(KxWebViewJSContext&) {}

void KxCommonJsApi::showPayRetailDlg(KxWebViewJSContext&) {}

void KxCommonJsApi::onKDcInfoSend(KxWebViewJSContext&) {}

} // namespace corvane

#include "moc_KxCommonJsApi.cpp"
