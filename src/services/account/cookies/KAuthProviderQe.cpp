#include "services/account/cookies/KAuthProviderQe.h"

#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/account/KAuthProvider.h"
#include "services/domains/OwnHosts.h"
#include "services/telemetry/KxUserAgentUtil.h"

#include <QNetworkCookie>
#include <QNetworkCookieJar>
#include <QNetworkRequest>
#include <QUrl>

#include <algorithm>

namespace kacctoutsdk {

namespace {

constexpr char SessionName[] = "vek_sid";

// Returns whether text can't end a cookie or a header.
bool isPlain(const QString& text)
{
    return std::none_of(text.begin(), text.end(), [](QChar letter) {
        return letter == ';' || (letter < QChar(' ') && letter != '\t');
    });
}

QList<QNetworkCookie> accountCookies(const QUrl& url)
{
    if (!corvane::isOwnHost(url))
        return {};
    QList<QNetworkCookie> cookies;
    const auto add = [&](const char* name, const QString& value) {
        if (value.isEmpty() || !isPlain(value))
            return;
        QNetworkCookie cookie(name, value.toUtf8());
        cookie.setDomain(url.host(QUrl::FullyDecoded).toLower());
        cookie.setPath(url.path(QUrl::FullyDecoded));
        cookie.setHttpOnly(true);
        // A company's own servers may use HTTP, and a cookie jar wouldn't send them a secure cookie.
        cookie.setSecure(url.scheme() == "https");
        cookies << cookie;
    };
    IAccount* const account = corvane::currentAccount();
    add(SessionName, account ? account->sessionInfo().sessionId : QString());
    add("vekua", KxUserAgentUtil::getBase64UserAgent());
    return cookies;
}

QByteArray textOf(const QList<QNetworkCookie>& cookies)
{
    QByteArray text;
    for (const QNetworkCookie& cookie : cookies)
        text += cookie.name() + '=' + cookie.value() + ';';
    return text;
}

bool isSameName(const QString& name, const char* other)
{
    return name.compare(QLatin1String(other), Qt::CaseInsensitive) == 0;
}

// Returns whether this is a session cookie, which pages may not set.
bool isSession(const QString& name)
{
    return isSameName(name, SessionName) || isSameName(name, "vek_sids");
}

QVariantMap parseCookieHeader(const QString& header)
{
    QVariantMap cookies;
    for (const QString& cookie : header.split(';', Qt::SkipEmptyParts)) {
        const QStringList parts = cookie.split('=');
        if (parts.size() == 2)
            cookies.insert(parts[0].trimmed(), parts[1].trimmed());
    }
    return cookies;
}

} // namespace

bool KAuthProviderQe::authorizeRequest(QNetworkRequest* request, const QString&, const QUrl& url)
{
    if (!request)
        return false;
    const QByteArray cookies = textOf(accountCookies(url));
    if (cookies.isEmpty())
        return true;
    QByteArray header = request->rawHeader("Cookie");
    if (!header.isEmpty() && !header.endsWith(';'))
        header += ';';
    request->setRawHeader("Cookie", header + cookies);
    return true;
}

bool KAuthProviderQe::completeRequest(QNetworkRequest*, const QString&, const QUrl&)
{
    return true;
}

bool KAuthProviderQe::fillCookieJar(QNetworkCookieJar* jar, const QUrl& url)
{
    if (!jar)
        return false;
    // The jar can contain cookies of an earlier session. One for a parent folder would be sent together with
    // the new one.
    for (const QNetworkCookie& cookie : jar->cookiesForUrl(url)) {
        if (isSession(cookie.name()))
            jar->deleteCookie(cookie);
    }
    const QList<QNetworkCookie> cookies = accountCookies(url);
    return !cookies.isEmpty() && jar->setCookiesFromUrl(cookies, url);
}

bool KAuthProviderQe::mergeCookies(QNetworkCookieJar* jar, const QVariantMap& cookies, const QUrl& url)
{
    if (!jar)
        return false;
    const QList<QNetworkCookie> present = jar->cookiesForUrl(url);
    const bool mayHaveSession = url.scheme() == "https" || corvane::isOwnHost(url);
    for (auto entry = cookies.cbegin(); entry != cookies.cend(); ++entry) {
        // Servers ignore spaces around the name, and regard everything after the first "=" as the value.
        const QString name = entry.key().trimmed();
        const QString value = entry->toString();
        if (name.isEmpty() || name.contains('=') || !isPlain(name + value) ||
            (mayHaveSession && isSession(name)))
            continue;
        QNetworkCookie cookie(name.toUtf8(), value.toUtf8());
        const auto isSame = [&](const QNetworkCookie& other) {
            return other.name() == cookie.name() && other.value() == cookie.value();
        };
        if (std::any_of(present.begin(), present.end(), isSame))
            continue;
        cookie.normalize(url);
        jar->insertCookie(cookie);
    }
    return true;
}

bool KAuthProviderQe::mergeHeaderCookies(QNetworkCookieJar* jar, const QVariantMap& headers, const QUrl& url)
{
    if (!jar)
        return false;
    QVariantMap cookies;
    for (auto header = headers.cbegin(); header != headers.cend(); ++header) {
        if (!isSameName(header.key(), "cookie"))
            continue;
        const QVariantMap found = parseCookieHeader(header->toString());
        for (auto cookie = found.cbegin(); cookie != found.cend(); ++cookie)
            cookies.insert(cookie.key(), *cookie);
    }
    return mergeCookies(jar, cookies, url);
}

bool KAuthProviderQe::getAuthHeaders(QVariantMap&, const QString&, const QUrl&)
{
    return true;
}

bool KAuthProviderQe::getCookieHeaders(QVariantMap& headers, const QUrl& url)
{
    const QByteArray cookies = textOf(accountCookies(url));
    if (cookies.isEmpty())
        return false;
    for (auto header = headers.begin(); header != headers.end(); ++header) {
        if (isSameName(header.key(), "cookie")) {
            *header = cookies + header->toByteArray();
            return true;
        }
    }
    headers.insert("Cookie", cookies);
    return true;
}

bool KAuthProviderQe::applyToDownload(KDownloadParams& parameters, const QString& kind, const QUrl& url)
{
    return applyHeaders(*this, parameters, kind, url);
}

bool KAuthProviderQe::attachBrowserCookies(QObject*,
                                           std::function<void(const QString&, const QNetworkCookie&)>,
                                           std::function<void(const QString&, const QString&)>,
                                           std::function<void(const QString&)>)
{
    return true;
}

bool KAuthProviderQe::authorizeBrowserRequest(QObject*, void*)
{
    return false;
}

QString KAuthProviderQe::authValue(uint)
{
    return {};
}

} // namespace kacctoutsdk

kacctoutsdk::IAuthProvider* corvane_createAuthProvider()
{
    return new kacctoutsdk::KAuthProviderQe;
}

#include "moc_KAuthProviderQe.cpp"
