#include "web/containers/ContainerCookies.h"

#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "services/domains/TrustedOrigins.h"
#include "services/domains/UrlDomains.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/LanguageCookie.h"
#include "web/engine/SignInCookies.h"

#include <QDateTime>

ContainerCookies::ContainerCookies(KxWebViewContainer& container)
    : m_container(container)
{}

void ContainerCookies::attach()
{
    kacctoutsdk::KAccountSdkProxy* account = m_isSignInOn ? corvane::accountSdk() : nullptr;
    if (!account)
        return;
    connect(account, &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, this,
            &ContainerCookies::renewSignIn, Qt::UniqueConnection);
    if (const KCloudSvrProxy* const cloud = corvane::cloudService();
        cloud && !krt::kcmc::support("AccountSDK"))
        connect(cloud, &KCloudSvrProxy::loginStatusChanged, this, &ContainerCookies::renewSignIn,
                Qt::UniqueConnection);
    if (const KDomainMgr* const domains = corvane::domainMgr())
        connect(domains, &KDomainMgr::configUpdated, this, &ContainerCookies::renewSignIn,
                Qt::UniqueConnection);
    renewSignIn();
}

void ContainerCookies::renewSignIn()
{
    if (!m_isSignInOn)
        return;
    kacctoutsdk::IAccount* account = corvane::currentAccount();
    const QStringList origins = corvane::trustedWebOrigins();
    // Also where a service was until now.
    QStringList told = std::exchange(m_origins, origins) + origins;
    told.removeDuplicates();
    for (const QString& origin : qAsConst(told)) {
        const bool isKnown = account && origins.contains(origin);
        QNetworkCookie cookie =
            signInCookie("vek_sid", QUrl(origin), isKnown ? account->sessionInfo().sessionId : QString());
        // A cookie that has expired takes the one that was there with it.
        if (!isKnown)
            cookie.setExpirationDate(QDateTime::fromSecsSinceEpoch(0));
        m_container.setCookie(origin, cookie, {});
    }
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
