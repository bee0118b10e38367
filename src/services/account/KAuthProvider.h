#pragma once

#include "platform/Export.h"
#include "services/account/IAuthProvider.h"

#include <QObject>
#include <QReadWriteLock>

#include <atomic>

namespace kacctoutsdk {

class IWebAuthService;
class KAccountSdkProxy;

// Gets a request's cookies and headers from the account add-on, and blocks calls to the add-on while it shuts
// down. Owned by the account client. Thread-safe.
class KAuthProvider : public QObject, public IAuthProvider
{
    Q_OBJECT

public:
    explicit KAuthProvider(KAccountSdkProxy& sdk);

    // Makes all functions return false or empty values. Waits for running calls to the add-on, but only for a
    // limited time, because the add-on may announce its shutdown in one of them.
    void stop();
    void start();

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

private:
    template<typename Call>
    auto forward(Call call) -> decltype(call(std::declval<IWebAuthService&>()));

    KAccountSdkProxy& m_sdk;
    std::atomic<bool> m_isStopped = false;
    QReadWriteLock m_lock;
};

// Adds the provider's headers and cookies for the address to a download. Adds nothing if the provider refuses
// one of them.
CORVANE_PART_EXPORT bool applyHeaders(IAuthProvider& provider, KDownloadParams& parameters,
                                      const QString& kind, const QUrl& url);

} // namespace kacctoutsdk
