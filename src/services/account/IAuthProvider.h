#pragma once

#include <QString>
#include <QVariantMap>

#include <functional>

class KDownloadParams;
class QNetworkCookie;
class QNetworkCookieJar;
class QNetworkRequest;
class QObject;
class QUrl;

namespace kacctoutsdk {

// Adds the account's cookies and headers to requests, downloads and web views, if their address is allowed to
// get them. The functions return whether they have added any.
class IAuthProvider
{
public:
    virtual ~IAuthProvider() = default;

    virtual bool authorizeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) = 0;
    virtual bool completeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) = 0;
    virtual bool fillCookieJar(QNetworkCookieJar* jar, const QUrl& url) = 0;
    // Merges a page's own cookies, keyed by name, with the account's.
    virtual bool mergeCookies(QNetworkCookieJar* jar, const QVariantMap& cookies, const QUrl& url) = 0;
    // Merges the cookies in a page's own header "cookie" with the account's.
    virtual bool mergeHeaderCookies(QNetworkCookieJar* jar, const QVariantMap& headers, const QUrl& url) = 0;
    virtual bool getAuthHeaders(QVariantMap& headers, const QString& kind, const QUrl& url) = 0;
    virtual bool getCookieHeaders(QVariantMap& headers, const QUrl& url) = 0;
    virtual bool applyToDownload(KDownloadParams& parameters, const QString& kind, const QUrl& url) = 0;
    virtual bool
    attachBrowserCookies(QObject* browser,
                         std::function<void(const QString& url, const QNetworkCookie& cookie)> setCookie,
                         std::function<void(const QString& url, const QString& name)> deleteCookie,
                         std::function<void(const QString& script)> runScript) = 0;
    virtual bool authorizeBrowserRequest(QObject* browser, void* request) = 0;
    virtual QString authValue(uint selector) = 0;
};

} // namespace kacctoutsdk
