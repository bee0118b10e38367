#include "WebAuthService.h"

#include "AccountDialogs.h"

#include "core/Launching.h"

WebAuthService* accountdialogs::corvane_webAuthService()
{
    static auto* const service = new WebAuthService;
    return service;
}

void WebAuthService::updateBrowserCookies()
{
    m_browserCookies.update();
}

bool WebAuthService::authorizeRequest(QNetworkRequest* request, const QString& method, const QUrl& url)
{
    return m_cookies.authorizeRequest(request, method, url);
}

bool WebAuthService::completeRequest(QNetworkRequest* request, const QString& method, const QUrl& url)
{
    return m_cookies.completeRequest(request, method, url);
}

bool WebAuthService::fillCookieJar(QNetworkCookieJar* jar, const QUrl& url)
{
    return m_cookies.fillCookieJar(jar, url);
}

bool WebAuthService::mergeCookies(QNetworkCookieJar* jar, const QVariantMap& cookies, const QUrl& url)
{
    return m_cookies.mergeCookies(jar, cookies, url);
}

bool WebAuthService::mergeHeaderCookies(QNetworkCookieJar* jar, const QVariantMap& headers, const QUrl& url)
{
    return m_cookies.mergeHeaderCookies(jar, headers, url);
}

bool WebAuthService::attachBrowserCookies(
    QObject* browser, std::function<void(const QString&, const QNetworkCookie&)> setCookie,
    std::function<void(const QString&, const QString&)> deleteCookie, std::function<void(const QString&)>)
{
    return m_browserCookies.attach(browser, std::move(setCookie), std::move(deleteCookie));
}

// Does nothing, because a web view sends the session as a cookie.
bool WebAuthService::authorizeBrowserRequest(QObject*, void*)
{
    return false;
}

bool WebAuthService::getAuthHeaders(QVariantMap& headers, const QString& kind, const QUrl& url)
{
    return m_cookies.getAuthHeaders(headers, kind, url);
}

bool WebAuthService::getCookieHeaders(QVariantMap& headers, const QUrl& url)
{
    return m_cookies.getCookieHeaders(headers, url);
}

QString WebAuthService::authValue(uint selector)
{
    return m_cookies.authValue(selector);
}

// Opens the address without the session, because the desktop's browser has its own.
bool WebAuthService::openUrl(const QString& url, QPointer<QObject> context, OpenCallback callback)
{
    bool isHandled = false;
    if (callback)
        callback(true, url, context, isHandled);
    return isHandled || corvane::gotoUri(url);
}
