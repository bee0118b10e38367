#pragma once

#include "services/account/IAuthProvider.h"

#include <QObject>
#include <QReadWriteLock>

#include <atomic>

namespace kacctoutsdk {

class IWebAuthService;
class KAccountSdkProxy;

// Asks the account add-on for what a request may carry, and keeps callers out of it while it ends. Owned by
// the account client; from any thread.
class KAuthProvider : public QObject, public IAuthProvider
{
    Q_OBJECT

public:
    explicit KAuthProvider(KAccountSdkProxy& sdk);

    // From now on every answer is false or empty. Waits for calls that are inside the add-on, but not for
    // ever: the add-on may announce its end in one of them.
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

// Gives a download what the provider has for its address; nothing when one of the two answers is no.
bool applyHeaders(IAuthProvider& provider, KDownloadParams& parameters, const QString& kind, const QUrl& url);

} // namespace kacctoutsdk
