#pragma once

#include "platform/Export.h"
#include "services/account/IAuthProvider.h"

#include <QObject>

namespace kacctoutsdk {

// Creates cookies for requests to the suite's own servers: those of the current account, and one that
// identifies the client. Doesn't store them, so requests after signing out have no session. Thread-safe.
class CORVANE_EXPORT KAuthProviderQe : public QObject, public IAuthProvider
{
    Q_OBJECT

public:
    using QObject::QObject;

    bool authorizeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) override;
    bool completeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) override;
    bool fillCookieJar(QNetworkCookieJar* jar, const QUrl& url) override;
    bool mergeCookies(QNetworkCookieJar* jar, const QVariantMap& cookies, const QUrl& url) override;
    bool mergeHeaderCookies(QNetworkCookieJar* jar, const QVariantMap& headers, const QUrl& url) override;
    bool getAuthHeaders(QVariantMap& headers, const QString& kind, const QUrl& url) override;
    bool getCookieHeaders(QVariantMap& headers, const QUrl& url) override;
    bool applyToDownload(KDownloadParams& parameters, const QString& kind, const QUrl& url) override;
    bool attachBrowserCookies(QObject* browser,
                              std::function<void(const QString& url, const QNetworkCookie& cookie)> setCookie,
                              std::function<void(const QString& url, const QString& name)> deleteCookie,
                              std::function<void(const QString& script)> runScript) override;
    bool authorizeBrowserRequest(QObject* browser, void* request) override;
    QString authValue(uint selector) override;
};

} // namespace kacctoutsdk

// Creates a KAuthProviderQe, for KAccountSdkProxy, which finds this function by name. The caller owns the
// object.
extern "C" CORVANE_PART_EXPORT kacctoutsdk::IAuthProvider* corvane_createAuthProvider();
