#include "services/account/KAuthProvider.h"

#include "platform/download/KDownloadParams.h"
#include "services/account/KAccountSdkProxy.h"

#include <QUrl>

namespace kacctoutsdk {

namespace {

constexpr int LongestWait = 2000;

} // namespace

KAuthProvider::KAuthProvider(KAccountSdkProxy& sdk)
    : QObject(&sdk)
    , m_sdk(sdk)
{
    connect(&sdk, &KAccountSdkProxy::aboutToQuit, this, &KAuthProvider::stop);
}

void KAuthProvider::stop()
{
    m_isStopped = true;
    if (m_lock.tryLockForWrite(LongestWait))
        m_lock.unlock();
}

void KAuthProvider::start()
{
    m_isStopped = false;
}

template<typename Call>
auto KAuthProvider::forward(Call call) -> decltype(call(std::declval<IWebAuthService&>()))
{
    const QReadLocker lock(&m_lock);
    IAccountService* const service = m_isStopped ? nullptr : m_sdk.getAccountService();
    IWebAuthService* const webService = service ? service->webAuthService() : nullptr;
    if (!webService)
        return {};
    return call(*webService);
}

bool KAuthProvider::authorizeRequest(QNetworkRequest* request, const QString& method, const QUrl& url)
{
    return forward([&](IWebAuthService& service) { return service.authorizeRequest(request, method, url); });
}

bool KAuthProvider::completeRequest(QNetworkRequest* request, const QString& method, const QUrl& url)
{
    return forward([&](IWebAuthService& service) { return service.completeRequest(request, method, url); });
}

bool KAuthProvider::fillCookieJar(QNetworkCookieJar* jar, const QUrl& url)
{
    return forward([&](IWebAuthService& service) { return service.fillCookieJar(jar, url); });
}

bool KAuthProvider::mergeCookies(QNetworkCookieJar* jar, const QVariantMap& cookies, const QUrl& url)
{
    return forward([&](IWebAuthService& service) { return service.mergeCookies(jar, cookies, url); });
}

bool KAuthProvider::mergeHeaderCookies(QNetworkCookieJar* jar, const QVariantMap& headers, const QUrl& url)
{
    return forward([&](IWebAuthService& service) { return service.mergeHeaderCookies(jar, headers, url); });
}

bool KAuthProvider::getAuthHeaders(QVariantMap& headers, const QString& kind, const QUrl& url)
{
    return forward([&](IWebAuthService& service) { return service.getAuthHeaders(headers, kind, url); });
}

bool KAuthProvider::getCookieHeaders(QVariantMap& headers, const QUrl& url)
{
    return forward([&](IWebAuthService& service) { return service.getCookieHeaders(headers, url); });
}

bool KAuthProvider::applyToDownload(KDownloadParams& parameters, const QString& kind, const QUrl& url)
{
    return applyHeaders(*this, parameters, kind, url);
}

bool KAuthProvider::attachBrowserCookies(QObject* browser,
                                         std::function<void(const QString&, const QNetworkCookie&)> setCookie,
                                         std::function<void(const QString&, const QString&)> deleteCookie,
                                         std::function<void(const QString&)> runScript)
{
    return forward([&](IWebAuthService& service) {
        return service.attachBrowserCookies(browser, std::move(setCookie), std::move(deleteCookie),
                                            std::move(runScript));
    });
}

bool KAuthProvider::authorizeBrowserRequest(QObject* browser, void* request)
{
    return forward(
        [&](IWebAuthService& service) { return service.authorizeBrowserRequest(browser, request); });
}

QString KAuthProvider::authValue(uint selector)
{
    return forward([&](IWebAuthService& service) { return service.authValue(selector); });
}

bool applyHeaders(IAuthProvider& provider, KDownloadParams& parameters, const QString& kind, const QUrl& url)
{
    QVariantMap headers;
    if (!provider.getAuthHeaders(headers, kind, url) || !provider.getCookieHeaders(headers, url))
        return false;
    for (auto header = headers.cbegin(); header != headers.cend(); ++header) {
        if (header.key().compare("cookie", Qt::CaseInsensitive) == 0)
            parameters.setCookie(header->toString());
        else
            parameters.setHeader(header.key(), header->toString());
    }
    return true;
}

} // namespace kacctoutsdk

#include "moc_KAuthProvider.cpp"
