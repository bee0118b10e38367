/*
 * Bounds the memory that a page's cookies take, by refusing long ones and dropping the first in
 * the list when it is full.
 */
#include "web/bridge/dispatch/PageCookieJar.h"

#include "web/bridge/dispatch/PageLimits.h"

#include <QNetworkCookie>

namespace corvane {

bool PageCookieJar::insertCookie(const QNetworkCookie& cookie)
{
    if (cookie.name().size() + cookie.value().size() + cookie.path().size() > limits::LongestCookie)
        return false;
    QList<QNetworkCookie> cookies = allCookies();
    if (cookies.size() >= limits::MostCookies) {
        cookies.removeFirst();
        // allCookies() returned a copy, so the jar shrinks only here.
        setAllCookies(cookies);
    }
    return QNetworkCookieJar::insertCookie(cookie);
}

} // namespace corvane
