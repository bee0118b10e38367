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
#include "web/engine/KCefViewPrivate.h"

#include <QDateTime>
#include <QHostAddress>
#include <QUrl>

namespace {

constexpr char CookieName[] = "szl_xej";
constexpr int DaysOfLife = 7;

// Where a company runs the services itself; empty elsewhere.
QString ownServiceOrigin()
{
    return corvane::isSupported(corvane::DomainConfigurationV7) ? krt::kcmc::value("DomainCfgs", "CfgV7Url")
                                                                : QString();
}

QStringList allOrigins()
{
    QStringList origins = corvane::trustedWebOrigins();
    if (const QString own = ownServiceOrigin(); !own.isEmpty())
        origins << own;
    return origins;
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

SignInCookies::SignInCookies(KCefViewPrivate& view)
    : m_view(view)
{}

void SignInCookies::attach()
{
    kacctoutsdk::KAccountSdkProxy* account = m_isOn ? corvane::accountSdk() : nullptr;
    if (!account)
        return;
    connect(account, &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, this, &SignInCookies::renew,
            Qt::UniqueConnection);
    if (const KDomainMgr* domains = corvane::domainMgr())
        connect(domains, &KDomainMgr::configUpdated, this, &SignInCookies::renew, Qt::UniqueConnection);
    if (const KCloudSvrProxy* const cloud = corvane::cloudService();
        cloud && !krt::kcmc::support("AccountSDK"))
        connect(cloud, &KCloudSvrProxy::loginStatusChanged, this, &SignInCookies::renew,
                Qt::UniqueConnection);
    // The account has cookies of its own to give, for as long as this object lives.
    if (kacctoutsdk::IAuthProvider* provider = account->getAuthProvider()) {
        const auto setCookie = [this](const QString& url, const QNetworkCookie& cookie) {
            if (m_view.client())
                m_view.client()->setCookie(url, cookie, {});
        };
        const auto deleteCookie = [this](const QString& url, const QString& name) {
            if (m_view.client())
                m_view.client()->deleteCookie(url, name, {});
        };
        const auto runScript = [this](const QString& script) {
            if (m_view.client())
                m_view.client()->executeJavaScript(script);
        };
        provider->attachBrowserCookies(this, setCookie, deleteCookie, runScript);
    }
    write();
}

void SignInCookies::renew()
{
    if (!m_view.client())
        return;
    // Also where a service was until now.
    QStringList origins = m_origins + allOrigins();
    origins.removeDuplicates();
    for (const QString& origin : qAsConst(origins))
        m_view.client()->deleteCookie(origin, CookieName, {});
    write();
}

void SignInCookies::write()
{
    kacctoutsdk::IAccount* account = corvane::currentAccount();
    if (!account || !m_view.client())
        return;
    const QString sessionId = account->sessionInfo().sessionId;
    const QString own = ownServiceOrigin();
    m_origins = allOrigins();
    for (const QString& origin : qAsConst(m_origins)) {
        const bool isSecure = origin != own || QUrl(origin).scheme() != "http";
        m_view.client()->setCookie(origin, signInCookie(CookieName, QUrl(origin), sessionId, isSecure), {});
    }
}
