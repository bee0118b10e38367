#include "web/jsapi/KPayTypeRequest.h"

#include "platform/download/HttpRequest.h"
#include "platform/krt/kcmc.h"
#include "runtime/JsonHelper.h"
#include "services/account/AuthorizedRequest.h"
#include "services/cloud/RequestSigning.h"
#include "services/domains/ServiceDomains.h"

#include <QUrl>

namespace {

constexpr char ContentType[] = "application/x-www-form-urlencoded";
// Short, because the user is waiting for the payment window.
constexpr std::chrono::seconds LongestSilence(3);

// Returns the shop that sells the order. If the service names several, returns the first one.
QString payTypeFrom(const QByteArray& body)
{
    const QJsonObject answer = JsonHelper::convertByteArrayToQJson(body);
    const QString departments = answer["result"].toString().toLower() == "ok"
                                    ? answer["data"].toObject()["department"].toString()
                                    : QString();
    return departments.split(';', Qt::SkipEmptyParts).value(0, "vek");
}

} // namespace

void KPayTypeRequest::requestPayType(const QString& orderNumber)
{
    m_orderNumber = orderNumber;
    delete m_request;
    const QByteArray body = "billno=" + QUrl::toPercentEncoding(orderNumber);
    const QUrl url(corvane::domainUrl("vip") + "/vas_open/v1/order/get_department");
    const QByteArray agent = "Mozilla/5.0 (Windows NT 10.0; WOW64) AppleWebKit/537.36 (KHTML, like Gecko) "
                             "Chrome/66.0.3359.139 Safari/537.36";
    http::Request request = corvane::authorizedRequest(QNetworkRequest(url), "POST");
    request.longestSilence = LongestSilence;
    request.setHeader("User-Agent", agent);
    request.setHeader("X-Requested-With", "XMLHttpRequest");
    const vek::zarn::KZarnRpcHeaderData signedHeaders = vek::zarn::rpcGenerateAuthCodeHeaderDataByKey(
        QString(), krt::kcmc::value("PayType", "Credential"), body, "vipapi", ContentType);
    for (const char* const name : {"Date", "Content-Md5", "Content-Type", "Authorization"})
        request.setHeader(name, signedHeaders.value(name));
    m_request = new platform::HttpRequest(request, this);
    connect(m_request, &platform::HttpRequest::finished, this, [this](const platform::HttpAnswer& answer) {
        m_request->deleteLater();
        m_request = nullptr;
        Q_EMIT requestFinished(answer.isGood() ? payTypeFrom(answer.body) : QString());
    });
    m_request->post(body);
}

#include "moc_KPayTypeRequest.cpp"
