#pragma once

#include "BrowserCookies.h"

#include "services/account/AccountInterfaces.h"
#include "services/account/cookies/KAuthProviderQe.h"

// Adds the session's cookie to requests and web views, if their address may receive it.
class WebAuthService : public kacctoutsdk::IWebAuthService
{
public:
    virtual ~WebAuthService() = default;

    // Updates the session's cookie in web views. GUI thread only. Virtual, because another library calls it.
    virtual void updateBrowserCookies();

    bool authorizeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) override;
    bool completeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) override;
    bool fillCookieJar(QNetworkCookieJar* jar, const QUrl& url) override;
    bool mergeCookies(QNetworkCookieJar* jar, const QVariantMap& cookies, const QUrl& url) override;
    bool mergeHeaderCookies(QNetworkCookieJar* jar, const QVariantMap& headers, const QUrl& url) override;
    bool attachBrowserCookies(QObject* browser,
                              std::function<void(const QString& url, const QNetworkCookie& cookie)> setCookie,
                              std::function<void(const QString& url, const QString& name)> deleteCookie,
                              std::function<void(const QString& script)> runScript) override;
    bool authorizeBrowserRequest(QObject* browser, void* request) override;
    bool getAuthHeaders(QVariantMap& headers, const QString& kind, const QUrl& url) override;
    bool getCookieHeaders(QVariantMap& headers, const QUrl& url) override;
    QString authValue(uint selector) override;
    bool openUrl(const QString& url, QPointer<QObject> context, OpenCallback callback) override;

private:
    kacctoutsdk::KAuthProviderQe m_cookies;
    BrowserCookies m_browserCookies;
};
