/*
 * Offers programs one method, sendAuthHttpRequestPlus, which turns a list of strings into an HTTP
 * request. sendSigned() puts together the address and the headers, refuses what isn't allowed, and
 * sends the rest through corvane::authorizedRequest(). resultOf() turns the outcome into the
 * strings for the caller. The answer comes through a callback, so the call doesn't wait for the
 * network.
 */
#include "CloudService.h"

#include "platform/download/HttpRequest.h"
#include "services/account/AuthorizedRequest.h"
#include "web/bridge/dispatch/PageRequests.h"

#include <QJsonDocument>
#include <QJsonObject>

// Methods that send requests of programs with the user's session.

using namespace vek::zarn;

namespace {

enum Code { Success, Failed };

// The positions of the strings that callers pass.
enum Text { Method, Url, Host, Api, Parameters, Authentication, Data, ContentType, Header, Timeout, Key };

QUrl addressIn(const QStringList& texts)
{
    // value() gives an empty string for a position past the end, so a short list is valid input.
    QString url = texts.value(Url);
    if (url.isEmpty()) {
        const QString host = texts.value(Host);
        url = (host.contains("://") ? host : "https://" + host) + texts.value(Api);
    }
    return QUrl(corvane::withQuery(url, texts.value(Parameters)), QUrl::TolerantMode);
}

// Reads headers from a JSON object or from lines of the form "name: value".
QVariantMap headersIn(const QString& text)
{
    const QJsonDocument json = QJsonDocument::fromJson(text.toUtf8());
    if (json.isObject())
        return json.object().toVariantMap();
    QVariantMap headers;
    for (const QString& line : text.split('\n', Qt::SkipEmptyParts)) {
        const int colon = line.indexOf(':');
        if (colon > 0)
            headers.insert(line.left(colon).trimmed(), line.mid(colon + 1).trimmed());
    }
    return headers;
}

ZarnIpcResult resultOf(const platform::HttpAnswer& answer)
{
    // An error status is a response, too.
    const bool isAnswered = answer.isGood() || answer.error == platform::HttpAnswer::Refused;
    return result(isAnswered ? Success : Failed,
                  {{"statusCode", QString::number(answer.statusCode())},
                   {"contentType", QString::fromLatin1(answer.header("Content-Type"))},
                   {"contentData", QString::fromUtf8(answer.body)},
                   {"networkErrorCode", QString::number(answer.networkError)}});
}

void sendSigned(const QStringList& texts, const Methods::Answer<ZarnIpcResult>& answer)
{
    QNetworkRequest request(addressIn(texts));
    if (!texts.value(ContentType).isEmpty())
        request.setHeader(QNetworkRequest::ContentTypeHeader, texts.value(ContentType));
    // Checked before the session is added. A refused request is answered at once, and nothing is
    // sent.
    if (!corvane::isPageRequestAllowed(request.url()) ||
        !corvane::setPageHeaders(request, headersIn(texts.value(Header)), {}))
        return answer(result(Failed));
    const QString method = texts.value(Method).toUpper();
    // The session is added only for the suite's own servers.
    auto* const http = new platform::HttpRequest(corvane::authorizedRequest(request, method));
    // A missing or unreadable number becomes 0 here.
    http->setTimeout(std::chrono::milliseconds(texts.value(Timeout).toInt()));
    QObject::connect(http, &platform::HttpRequest::finished, http,
                     [http, answer](const platform::HttpAnswer& found) {
                         // Deleted later, because this runs inside a signal of the same object.
                         http->deleteLater();
                         answer(resultOf(found));
                     });
    http->send(method.toLatin1(), texts.value(Data).toUtf8());
}

} // namespace

void addRequestMethods(CloudService& service)
{
    service.methods.addLater("sendAuthHttpRequestPlus", sendSigned);
}
