#include "web/jsapi/KxJSApiOpenSDKHandler_Pay.h"

#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/domains/ServiceDomains.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/engine/JavaScriptText.h"
#include "web/engine/KxWebViewJsApiRunner.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KPayTypeRequest.h"
#include "web/jsapi/PageDialogs.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QUrl>

namespace {

// Returns the JSON value in the text, or the text itself if it isn't JSON.
QJsonValue valueFrom(const QString& text)
{
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(('[' + text + ']').toUtf8(), &error);
    const QJsonArray values = document.array();
    return error.error == QJsonParseError::NoError && values.size() == 1 ? values[0] : QJsonValue(text);
}

} // namespace

void KxJSApiOpenSDKHandler_Pay::purchase(KxWebViewJSContext& context)
{
    corvane::reportCallInfo("pay.purchase", container());
    const QVariantMap order = parseContextArgs(context, true)["params"].toMap();
    if (!m_payTypeRequest) {
        m_payTypeRequest = new KPayTypeRequest(this);
        connect(m_payTypeRequest, &KPayTypeRequest::requestFinished, this,
                &KxJSApiOpenSDKHandler_Pay::onPayTypeRequestFinished);
    }
    m_payTypeRequest->requestPayType(order["order_id"].toString());
    m_purchase = context;
    corvane::useCloudService();
}

void KxJSApiOpenSDKHandler_Pay::onPayTypeRequestFinished(const QString& payType)
{
    const bool isLumio = payType == "lumio";
    const QString url = corvane::domainUrl("vip") + "/vcl_svr/static/" + (isLumio ? "lumiopay" : "vekpay") +
                        "?billno=" + QUrl::toPercentEncoding(m_payTypeRequest->orderNumber()) +
                        "&platform=pc";
    QWidget* const view = corvane::pageView(*this);
    if (!isLumio) {
        if (KCloudSvrProxy* const cloud = corvane::cloudService())
            cloud->showPayWindow(QString(), url, false,
                                 qobject_cast<QWidget*>(corvane::findMainWindow(view)));
        return;
    }
    kacctoutsdk::KAccountSdkProxy* const accounts = corvane::accountSdk();
    // The account add-on has already shown the reason to the user.
    if (accounts && accounts->checkAndShowBlockPayDlg())
        return;
    kacctoutsdk::IUnifiedPayDialog* const dialog = corvane::createUnifiedPayDialog();
    if (!dialog) {
        KxLoggerLite::writeWarning("KxJSApiOpenSDKHandler_Pay::onPayTypeRequestFinished",
                                   "can not build lumio unify pay dlg");
        return;
    }
    dialog->setMode(1);
    dialog->setParent(view);
    dialog->setUrl(url);
    dialog->run();
}

void KxJSApiOpenSDKHandler_Pay::onUpdateVipInfo(const QMap<QString, QString>& information)
{
    if (!m_purchase)
        return;
    QJsonObject answer{{"state", "ok"}};
    KxWebViewJSContext buyer = *std::exchange(m_purchase, std::nullopt);
    // Pages of other sites don't learn what else the user has bought.
    const bool isOwn = jsObject()->requireSecurityLevel(buyer, KxWebViewSecurity_Own);
    for (auto value = information.begin(); isOwn && value != information.end(); ++value)
        answer[value.key()] = valueFrom(*value);
    KxWebViewJsApiRunner* const page = container();
    if (!page || !buyer.mayAnswer(page->getMainFrameLoadedUrl()))
        return;
    const QString callback = buyer.getMap("params")["callBackName"].toString();
    const QString text = QString::fromUtf8(QJsonDocument(answer).toJson(QJsonDocument::Compact));
    page->executeJavaScriptOnSite("window.vekEventHandler.callback(" + corvane::javaScriptLiteral(callback) +
                                  ", " + corvane::javaScriptLiteral(text) + ");");
}

#include "moc_KxJSApiOpenSDKHandler_Pay.cpp"
