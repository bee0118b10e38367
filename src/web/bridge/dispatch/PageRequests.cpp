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

// Returns whether the port is that of mail, news or chat. Such a server ignores the lines of a request that
// it doesn't understand, and obeys those that the page has written into the body.
bool isForMessages(int port)
{
    constexpr int Ports[] = {25, 110, 119, 143, 465, 587, 993, 995, 6667, 6697};
    return std::find(std::begin(Ports), std::end(Ports), port) != std::end(Ports);
}

bool hasControlCharacter(const QString& text)
{
    return std::any_of(text.begin(), text.end(),
                       [](QChar character) { return character < ' ' || character == QChar(0x7f); });
}

// Returns whether only this program sets the header: how the bodies are sent and, for a page of another site,
// which site the request is for and from. The name of the page's site can lead to a server on this machine,
// which refuses the page because of these headers.
bool isReserved(const QString& header, const QUrl& stranger)
{
    static const QStringList transfer = {"content-length", "transfer-encoding", "accept-encoding"};
    const QString name = header.trimmed().toLower();
    // Qt would read the last two like those of replies, which can take minutes.
    static const QStringList strangers = {"host", "origin", "set-cookie", "location"};
    return transfer.contains(name) || (!stranger.isEmpty() && strangers.contains(name));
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
    return !isOfOthers(stranger, url) ||
           (headers.isEmpty() && cookies.isEmpty() && (method == "GET" || method == "POST") &&
            !isForMessages(url.port()));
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

bool setPageHeaders(QNetworkRequest& request, const QVariantMap& headers, const QUrl& stranger)
{
    if (!areSoundHeaders(headers))
        return false;
    for (auto header = headers.begin(); header != headers.end(); ++header) {
        if (!isReserved(header.key(), stranger))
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

// Returns the text with an escape code in place of each of the characters. For long texts with many of them,
// QString::replace() would take seconds.
static QString escaped(const QString& text, QLatin1String characters)
{
    QString result;
    result.reserve(text.size());
    for (const QChar character : text) {
        if (!characters.contains(character)) {
            result += character;
            continue;
        }
        constexpr char digits[] = "0123456789ABCDEF";
        for (const char part : {'%', digits[character.unicode() / 16], digits[character.unicode() % 16]})
            result += QLatin1Char(part);
    }
    return result;
}

QString escapedFormValue(const QString& value)
{
    return escaped(value, QLatin1String("&#+"));
}

QString escapedFormName(const QString& name)
{
    return escaped(name, QLatin1String("&#+="));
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
