#include "web/bridge/dispatch/PageRequests.h"

#include "web/bridge/dispatch/PageTrust.h"

#include <QNetworkReply>
#include <QNetworkRequest>
#include <QSslConfiguration>
#include <QUrl>

#include <algorithm>

namespace corvane {

namespace {

constexpr const char* ErrorNames[] = {
    "SUCCESS",         "INVALID_JSON",        "EMPTY_FUNCTION", "FUNCTION_NOT_EXSIT", "PARAM_COUNT_UNMATCH",
    "LOST_PARAM_NAME", "INVALID_PARAM_VALUE", "NETWORK_ERROR",  "NETWORK_TIMEOUT",
};

// Returns the page's origin in the form that browsers send.
QByteArray originOf(const QUrl& page)
{
    const bool isUsualPort = page.port() == (page.scheme() == "https" ? 443 : 80);
    const auto parts = QUrl::RemoveUserInfo | QUrl::RemovePath | QUrl::RemoveQuery | QUrl::RemoveFragment |
                       (isUsualPort ? QUrl::RemovePort : QUrl::None);
    return isPageRequestAllowed(page) ? page.toEncoded(parts) : QByteArray("null");
}

bool isOfOthers(const QUrl& stranger, const QUrl& url)
{
    return !stranger.isEmpty() && siteOf(stranger) != siteOf(url);
}

bool hasControlCharacter(const QString& text)
{
    return std::any_of(text.begin(), text.end(),
                       [](QChar character) { return character < ' ' || character == QChar(0x7f); });
}

// Returns whether the header tells the server which site the request is for or from. The name of a page's
// site can lead to a server on this machine, which refuses the page because of these headers.
bool namesSite(const QString& header)
{
    const QString name = header.trimmed();
    return name.compare(QLatin1String("Host"), Qt::CaseInsensitive) == 0 ||
           name.compare(QLatin1String("Origin"), Qt::CaseInsensitive) == 0;
}

// Returns whether the header is about how the bodies are sent, which only this program decides.
bool isAboutTransfer(const QString& header)
{
    constexpr const char* Names[] = {"Content-Length", "Transfer-Encoding", "Accept-Encoding"};
    return std::any_of(std::begin(Names), std::end(Names), [name = header.trimmed()](const char* each) {
        return name.compare(QLatin1String(each), Qt::CaseInsensitive) == 0;
    });
}

} // namespace

QString pageCallErrorName(int code)
{
    const bool isKnown = code >= 0 && code < int(std::size(ErrorNames));
    return QLatin1String(isKnown ? ErrorNames[code] : "UNKNOW_ERROR");
}

bool isPageRequestAllowed(const QUrl& url)
{
    return (url.scheme() == "http" || url.scheme() == "https") && !url.host().isEmpty();
}

bool maySend(const QUrl& stranger, const QUrl& url, const QByteArray& method, const QVariantMap& headers,
             const QVariantMap& cookies)
{
    if (isOfOthers(stranger, url))
        return headers.isEmpty() && cookies.isEmpty() && (method == "GET" || method == "POST");
    const QStringList names = headers.keys();
    return stranger.isEmpty() || std::none_of(names.begin(), names.end(), namesSite);
}

bool mayRead(const QUrl& stranger, const QNetworkReply& reply)
{
    if (!isOfOthers(stranger, reply.url()))
        return true;
    const QByteArray allowed = reply.rawHeader("Access-Control-Allow-Origin").trimmed();
    return allowed == "*" || allowed == originOf(stranger);
}

void addAskingPage(QNetworkRequest& request, const QUrl& stranger)
{
    // Servers take "X-Requested-With" as a sign that a page of their own sends the request.
    if (isOfOthers(stranger, request.url()))
        request.setRawHeader("Origin", originOf(stranger));
    else
        request.setRawHeader("X-Requested-With", "XMLHttpRequest");
    if (!stranger.isEmpty())
        refuseCompression(request);
}

void refuseCompression(QNetworkRequest& request)
{
    request.setRawHeader("Accept-Encoding", "identity");
}

bool areSoundHeaders(const QVariantMap& headers)
{
    for (auto header = headers.begin(); header != headers.end(); ++header) {
        if (hasControlCharacter(header.key()) || hasControlCharacter(header.value().toString()))
            return false;
    }
    return true;
}

bool setPageHeaders(QNetworkRequest& request, const QVariantMap& headers)
{
    if (!areSoundHeaders(headers))
        return false;
    for (auto header = headers.begin(); header != headers.end(); ++header) {
        if (!isAboutTransfer(header.key()))
            request.setRawHeader(header.key().toUtf8(), header.value().toString().toUtf8());
    }
    return true;
}

void acceptAllCertificates(QNetworkRequest& request)
{
    QSslConfiguration tls = request.sslConfiguration();
    tls.setPeerVerifyMode(QSslSocket::VerifyNone);
    request.setSslConfiguration(tls);
}

QString escapedFormValue(const QString& value)
{
    QString escaped = value;
    return escaped.replace('&', "%26").replace('#', "%23").replace('+', "%2B");
}

QString escapedFormName(const QString& name)
{
    return escapedFormValue(name).replace('=', "%3D");
}

QString formText(const QVariantMap& values)
{
    QStringList pairs;
    for (auto value = values.begin(); value != values.end(); ++value)
        pairs << escapedFormName(value.key()) + '=' + escapedFormValue(value.value().toString());
    return pairs.join('&');
}

QString withQuery(const QString& address, const QString& query)
{
    if (query.isEmpty())
        return address;
    const int fragment = address.indexOf('#');
    const QString place = address.left(fragment);
    return place + (place.contains('?') ? '&' : '?') + query + address.mid(place.size());
}

} // namespace corvane
