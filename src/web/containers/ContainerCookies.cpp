#include "web/containers/ContainerCookies.h"

#include "platform/krt/product.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/domains/UrlDomains.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/LanguageCookie.h"

#include <QDateTime>

ContainerCookies::ContainerCookies(KxWebViewContainer& container)
    : m_container(container)
    , m_signIn("vek_sid", SignInCookies::TrustedServices,
               {[this](const QString& url, const QNetworkCookie& cookie) {
                    if (m_isSignInOn)
                        m_container.setCookie(url, cookie, {});
                },
                [this](const QString& url, const QString& name) { expire(url, name); },
                {}})
{}

// A cookie that has expired takes the one that was there with it.
void ContainerCookies::expire(const QString& url, const QString& name)
{
    // Without encryption browsers take only those that don't ask for it.
    const bool isSecure = QUrl(url).scheme() != "http";
    QNetworkCookie cookie = signInCookie(name.toLatin1().constData(), QUrl(url), {}, isSecure);
    cookie.setExpirationDate(QDateTime::fromSecsSinceEpoch(0));
    m_container.setCookie(url, cookie, {});
}

void ContainerCookies::prepare(const QString& url)
{
    if (m_isDevelopmentOn) {
        QNetworkCookie cookie("vek_endcloud", "1");
        cookie.setDomain(corvane::getDomainFromUrl(url));
        cookie.setPath("/");
        cookie.setExpirationDate(QDateTime::currentDateTime().addDays(7));
        m_container.setCookie(url, cookie, {});
    }
    if (!krt::product::isEnableMultiLang())
        return;
    corvane::KMultiLangHelper::setLangCookie(&m_container, url);
    const kacctoutsdk::KAccountSdkProxy* account = corvane::accountSdk();
    if (kacctoutsdk::IAccountService* service = account ? account->getAccountService() : nullptr) {
        for (const QString& address : service->webAddresses())
            corvane::KMultiLangHelper::setLangCookie(&m_container, address);
    }
}
