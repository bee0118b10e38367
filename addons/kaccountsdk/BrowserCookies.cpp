#include "BrowserCookies.h"

#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/domains/OwnHosts.h"

#include <algorithm>

namespace {

constexpr char SessionName[] = "vek_sid";

} // namespace

bool BrowserCookies::attach(QObject* browser, SetCookie setCookie, DeleteCookie deleteCookie)
{
    if (!browser || !setCookie || !deleteCookie)
        return false;
    const auto known = std::find_if(m_browsers.begin(), m_browsers.end(),
                                    [browser](const Browser& other) { return other.object == browser; });
    Browser& attached = known == m_browsers.end() ? m_browsers.emplace_back() : *known;
    attached.object = browser;
    attached.setCookie = std::move(setCookie);
    attached.deleteCookie = std::move(deleteCookie);
    removeSession(attached);
    setSession(attached);
    return true;
}

void BrowserCookies::update()
{
    m_browsers.remove_if([](const Browser& browser) { return !browser.object; });
    // Web views share their cookies, and some no longer accept any. So the cookie is removed from all of them
    // before it is set.
    for (Browser& browser : m_browsers)
        removeSession(browser);
    for (Browser& browser : m_browsers)
        setSession(browser);
}

void BrowserCookies::removeSession(Browser& browser)
{
    // The cookie may be left from a web view that was closed before the user signed out.
    for (const corvane::OwnServer& server : corvane::ownServers())
        browser.urls << server.url;
    browser.urls.removeDuplicates();
    for (const QString& url : std::as_const(browser.urls))
        browser.deleteCookie(url, SessionName);
    browser.urls.clear();
}

void BrowserCookies::setSession(Browser& browser)
{
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    if (!account)
        return;
    QNetworkCookie cookie(SessionName, account->sessionInfo().sessionId.toUtf8());
    cookie.setHttpOnly(true);
    cookie.setPath("/");
    for (const corvane::OwnServer& server : corvane::ownServers()) {
        cookie.setDomain(server.domain);
        cookie.setSecure(server.url.startsWith("https:"));
        browser.urls << server.url;
        browser.setCookie(server.url, cookie);
    }
}
