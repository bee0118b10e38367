#include "web/engine/SignInCookies.h"

#include "core/Capabilities.h"
#include "platform/krt/kcmc.h"
#include "services/account/AccountClient.h"
#include "services/account/IAuthProvider.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "services/domains/TrustedOrigins.h"

#include <QDateTime>
#include <QHostAddress>
#include <QUrl>

namespace {

constexpr int DaysOfLife = 7;

// Where a company runs the services itself; empty elsewhere.
QString ownServiceOrigin()
{
    return corvane::isSupported(corvane::DomainConfigurationV7) ? krt::kcmc::value("DomainCfgs", "CfgV7Url")
                                                                : QString();
}

} // namespace

QNetworkCookie signInCookie(const char* name, const QUrl& origin, const QString& sessionId, bool isSecure)
{
    const QString host = origin.host(QUrl::FullyDecoded);
    const bool isIpv6 = QHostAddress(host).protocol() == QAbstractSocket::IPv6Protocol;
    QNetworkCookie cookie(name, sessionId.toUtf8());
    cookie.setDomain(isIpv6 ? '[' + host + ']' : host);
    cookie.setPath("/");
    cookie.setExpirationDate(QDateTime::currentDateTime().addDays(DaysOfLife));
    cookie.setHttpOnly(true);
    cookie.setSecure(isSecure);
    return cookie;
}

SignInCookies::SignInCookies(const char* cookieName, Services services, const Browser& browser)
    : m_name(cookieName)
    , m_services(services)
    , m_browser(browser)
{}

QStringList SignInCookies::origins() const
{
    QStringList origins = corvane::trustedWebOrigins();
    const QString own = m_services == AlsoACompanysOwn ? ownServiceOrigin() : QString();
    if (!own.isEmpty())
        origins << own;
    return origins;
}

void SignInCookies::attach()
{
    kacctoutsdk::KAccountSdkProxy* account = m_isOn ? corvane::accountSdk() : nullptr;
    if (!account)
        return;
    connect(account, &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, this,
            &SignInCookies::changeAccount, Qt::UniqueConnection);
    if (const KDomainMgr* domains = corvane::domainMgr())
        connect(domains, &KDomainMgr::configUpdated, this, &SignInCookies::renew, Qt::UniqueConnection);
    if (const KCloudSvrProxy* const cloud = corvane::cloudService();
        cloud && !krt::kcmc::support("AccountSDK"))
        connect(cloud, &KCloudSvrProxy::loginStatusChanged, this, &SignInCookies::changeAccount,
                Qt::UniqueConnection);
    // The account has cookies of its own to give, for as long as this object lives.
    kacctoutsdk::IAuthProvider* const provider = m_browser.runScript ? account->getAuthProvider() : nullptr;
    if (provider)
        provider->attachBrowserCookies(
            this,
            [this](const QString& url, const QNetworkCookie& cookie) {
                if (m_isOn)
                    m_browser.setCookie(url, cookie);
            },
            m_browser.deleteCookie, m_browser.runScript);
    renew();
}

void SignInCookies::changeAccount()
{
    if (m_removesPageCookies) {
        for (const QString& origin : m_origins)
            m_browser.deleteCookie(origin, QString());
    }
    renew();
}

void SignInCookies::renew()
{
    kacctoutsdk::IAccount* account = m_isOn ? corvane::currentAccount() : nullptr;
    const QStringList all = origins();
    // Also where a service was until now, and what outlived its session because no page was open then.
    QStringList told = std::exchange(m_origins, account ? all : QStringList()) + all;
    told.removeDuplicates();
    const QString own = ownServiceOrigin();
    for (const QString& origin : qAsConst(told)) {
        const bool isSecure = origin != own || QUrl(origin).scheme() != "http";
        if (m_origins.contains(origin))
            m_browser.setCookie(
                origin, signInCookie(m_name, QUrl(origin), account->sessionInfo().sessionId, isSecure));
        else
            m_browser.deleteCookie(origin, m_name);
    }
}
