#include "Cookies.h"

#include <QDateTime>
#include <QWebEngineCookieStore>

#include <algorithm>
#include <memory>

namespace webengine {

namespace {

// The domain of the cookies that mark the end of changes. No server has this name.
constexpr char MarkDomain[] = "engine.invalid";

bool isDomainOf(const QString& host, QString domain)
{
    const bool hasSubdomains = domain.startsWith('.');
    if (hasSubdomains)
        domain.remove(0, 1);
    // In a QUrl, IPv6 addresses have no brackets.
    if (domain.startsWith('['))
        domain = domain.mid(1, domain.size() - 2);
    return host == domain || (hasSubdomains && host.endsWith('.' + domain));
}

bool isPathOf(const QString& path, const QString& cookiePath)
{
    return path == cookiePath ||
           (path.startsWith(cookiePath) && (cookiePath.endsWith('/') || path.at(cookiePath.size()) == '/'));
}

QByteArray keyOf(const QNetworkCookie& cookie)
{
    return cookie.domain().toUtf8() + '\n' + cookie.path().toUtf8() + '\n' + cookie.name();
}

} // namespace

Cookies::Cookies(QWebEngineCookieStore* store)
    : m_store(store)
{
    connect(store, &QWebEngineCookieStore::cookieAdded, this, &Cookies::onAdded);
    connect(store, &QWebEngineCookieStore::cookieRemoved, this, &Cookies::onRemoved);
    store->loadAllCookies();
}

void Cookies::set(const QUrl& url, const QNetworkCookie& cookie, std::function<void(bool)> finished)
{
    m_store->setCookie(cookie, url);
    m_setAfter[{url.host(), cookie.name()}] = m_lastMark;
    if (!finished)
        return;
    whenDone([=] {
        const auto isIt = [&](const QNetworkCookie& known) {
            return known.name() == cookie.name() && known.value() == cookie.value();
        };
        const QList<QNetworkCookie> known = find(url);
        finished(std::any_of(known.begin(), known.end(), isIt));
    });
}

void Cookies::remove(const QUrl& url, const QString& name, std::function<void(int)> finished)
{
    if (!url.isEmpty() && !name.isEmpty()) {
        removeNow(url, name.toUtf8(), finished);
        return;
    }
    const auto wanted = [=] {
        QList<QNetworkCookie> cookies = url.isEmpty() ? m_cookies.values() : find(url, name.isEmpty());
        const auto isOther = [&](const QNetworkCookie& cookie) {
            return !name.isEmpty() && cookie.name() != name.toUtf8();
        };
        cookies.erase(std::remove_if(cookies.begin(), cookies.end(), isOther), cookies.end());
        return cookies;
    };
    // Deleted immediately, so that a cookie with the same name that is set next isn't deleted. Cookies of
    // earlier calls are still known here.
    const QList<QNetworkCookie> known = wanted();
    for (const QNetworkCookie& cookie : known)
        deleteNow(url, cookie);
    // The engine hasn't reported the latest cookies yet. Those that were set after this call stay.
    const auto isSetAgain = [this, mark = m_lastMark](const QNetworkCookie& cookie) {
        for (auto set = m_setAfter.begin(); set != m_setAfter.end(); ++set) {
            if (*set > mark && set.key().second == cookie.name() &&
                isDomainOf(set.key().first, cookie.domain()))
                return true;
        }
        return false;
    };
    whenDone([=] {
        int count = known.size();
        for (const QNetworkCookie& cookie : wanted()) {
            if (isSetAgain(cookie))
                continue;
            const auto isIt = [&](const QNetworkCookie& one) { return one.hasSameIdentifier(cookie); };
            if (std::none_of(known.begin(), known.end(), isIt)) {
                deleteNow(url, cookie);
                ++count;
            }
            // Updates the copy now, so that the next call doesn't wait for the engine's signal.
            onRemoved(cookie);
        }
        if (finished)
            whenDone([=] { finished(count); });
    });
}

// The engine only deletes cookies that a request to the address would send.
void Cookies::deleteNow(const QUrl& url, const QNetworkCookie& cookie)
{
    QUrl place = url;
    if (!url.isEmpty())
        place.setPath(cookie.path());
    m_store->deleteCookie(cookie, place);
}

// Deletes all cookies of that name immediately, so that one that is set next isn't deleted.
void Cookies::removeNow(const QUrl& url, const QByteArray& name, const std::function<void(int)>& finished)
{
    const auto count = std::make_shared<int>(0);
    const auto counting = connect(m_store, &QWebEngineCookieStore::cookieRemoved, this,
                                  [=](const QNetworkCookie& cookie) { *count += cookie.name() == name; });
    // The engine also reports cookies as removed that have just been replaced.
    whenDone([=] { *count = 0; });
    m_store->deleteCookie(QNetworkCookie(name), url);
    whenDone([=] {
        disconnect(counting);
        if (finished)
            finished(*count);
    });
}

void Cookies::visit(const QUrl& url, std::function<void(const QList<QNetworkCookie>&)> finished)
{
    whenDone([=] { finished(find(url)); });
}

QList<QNetworkCookie> Cookies::find(const QUrl& url, bool hasAnyPath) const
{
    const QString path = url.path().isEmpty() ? "/" : url.path();
    QList<QNetworkCookie> found;
    std::copy_if(
        m_cookies.begin(), m_cookies.end(), std::back_inserter(found), [&](const QNetworkCookie& cookie) {
            return isDomainOf(url.host(), cookie.domain()) && (hasAnyPath || isPathOf(path, cookie.path())) &&
                   (!cookie.isSecure() || url.scheme() == "https");
        });
    // Servers use the first of several cookies with the same name.
    std::stable_sort(found.begin(), found.end(), [](const QNetworkCookie& a, const QNetworkCookie& b) {
        return a.path().size() > b.path().size();
    });
    return found;
}

void Cookies::whenDone(std::function<void()> next)
{
    const QByteArray name = "mark" + QByteArray::number(++m_lastMark);
    m_waiting[name] = std::move(next);
    m_store->setCookie(QNetworkCookie(name, "1"), QUrl(QStringLiteral("http://%1/").arg(MarkDomain)));
}

void Cookies::onAdded(const QNetworkCookie& cookie)
{
    if (cookie.domain() == QLatin1String(MarkDomain)) {
        m_store->deleteCookie(cookie);
        const auto waiting = m_waiting.extract(cookie.name());
        if (!waiting.empty())
            waiting.mapped()();
        return;
    }
    m_cookies[keyOf(cookie)] = cookie;
}

void Cookies::onRemoved(const QNetworkCookie& cookie)
{
    m_cookies.remove(keyOf(cookie));
}

} // namespace webengine
