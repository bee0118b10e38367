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

// Gives requests, downloads and web views the account's cookies and headers, as far as their address may have
// them. Each answers whether it did.
class IAuthProvider
{
public:
    virtual ~IAuthProvider() = default;

    virtual bool authorizeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) = 0;
    virtual bool completeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) = 0;
    virtual bool fillCookieJar(QNetworkCookieJar* jar, const QUrl& url) = 0;
    // A page's own cookies by name, and those in its header "cookie".
    virtual bool mergeCookies(QNetworkCookieJar* jar, const QVariantMap& cookies, const QUrl& url) = 0;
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
