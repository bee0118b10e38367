#include "web/engine/SignInCookies.h"

#include "core/Capabilities.h"
#include "platform/krt/kcmc.h"
#include "services/account/AccountClient.h"
#include "services/account/IAuthProvider.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/KZarnIpcLoginCache.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/OwnHosts.h"
#include "services/domains/ServiceDomains.h"
#include "services/domains/TrustedOrigins.h"

#include <QDateTime>
#include <QHostAddress>
#include <QUrl>

#include <algorithm>
#include <vector>

namespace {

constexpr int DaysOfLife = 7;
// How often the clock is read, in milliseconds.
constexpr int ClockInterval = 60'000;

// Returns the origin of the services if a company runs them itself, or an empty string.
QString ownServiceOrigin()
{
    return corvane::isSupported(corvane::DomainConfigurationV7) ? krt::kcmc::value("DomainCfgs", "CfgV7Url")
                                                                : QString();
}

// Returns the cloud service if it reports sign-ins in place of the account add-on, or null.
KCloudSvrProxy* cloudWithAccounts()
{
    return krt::kcmc::support("AccountSDK") ? nullptr : corvane::cloudService();
}

QString currentUser()
{
    if (kacctoutsdk::IAccount* const account = corvane::currentAccount())
        return account->userId();
    return cloudWithAccounts() ? corvane::cloudLogin().userID : QString();
}

// Returns the objects that follow the account. The list is never deleted, because some of them exist until
// the program ends.
std::vector<SignInCookies*>& attachedCookies()
{
    static auto& cookies = *new std::vector<SignInCookies*>;
    return cookies;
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
{
    m_clock.setInterval(ClockInterval);
    m_clock.callOnTimeout(this, &SignInCookies::followClock);
}

SignInCookies::~SignInCookies()
{
    std::vector<SignInCookies*>& all = attachedCookies();
    all.erase(std::remove(all.begin(), all.end(), this), all.end());
}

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
    const kacctoutsdk::KAccountSdkProxy* const account = m_isOn ? corvane::accountSdk() : nullptr;
    if (!account)
        return;
    if (connect(account, &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, this,
                &SignInCookies::changeAccount, Qt::UniqueConnection)) {
        m_user = currentUser();
        attachedCookies().push_back(this);
    }
    if (const KDomainMgr* domains = corvane::domainMgr())
        connect(domains, &KDomainMgr::configUpdated, this, &SignInCookies::renew, Qt::UniqueConnection);
    if (const KCloudSvrProxy* const cloud = cloudWithAccounts())
        connect(cloud, &KCloudSvrProxy::loginStatusChanged, this, &SignInCookies::changeAccount,
                Qt::UniqueConnection);
    write();
    m_clock.start();
}

// Sets the cookies again before they expire, or soon after the computer has slept for a week or its clock has
// been corrected.
void SignInCookies::followClock()
{
    constexpr qint64 Day = 24 * 60 * 60;
    const bool hasSession = m_isOn && !m_origins.isEmpty();
    if (hasSession && qAbs(m_written.secsTo(QDateTime::currentDateTime())) > Day)
        write();
}

void SignInCookies::changeAccount()
{
    // The same user may get a new session, and two services may report the same change.
    const QString user = currentUser();
    const bool isOther = std::exchange(m_user, user) != user;
    if (isOther && m_removesPageCookies && (m_isOn || !m_origins.isEmpty())) {
        QStringList all = m_origins + origins();
        for (const corvane::OwnServer& server : corvane::ownServers())
            all << server.url;
        all.removeDuplicates();
        for (const QString& origin : qAsConst(all))
            m_browser.deleteCookie(origin, QString());
        writeOthers();
    }
    renew();
}

void SignInCookies::renew()
{
    write();
    if (!m_isOn)
        writeOthers();
}

// Sets the cookies of the other browsers again, because they may share the ones that were just deleted.
void SignInCookies::writeOthers() const
{
    for (SignInCookies* const cookies : attachedCookies()) {
        if (cookies != this && cookies->m_isOn)
            cookies->write();
    }
}

void SignInCookies::write()
{
    m_written = QDateTime::currentDateTime();
    kacctoutsdk::KAccountSdkProxy* const sdk = corvane::accountSdk();
    kacctoutsdk::IAuthProvider* const provider =
        m_isOn && m_browser.runScript && sdk ? sdk->getAuthProvider() : nullptr;
    // The account sets further cookies itself until this object is deleted.
    if (provider)
        provider->attachBrowserCookies(
            this,
            [this](const QString& url, const QNetworkCookie& cookie) {
                if (m_isOn)
                    m_browser.setCookie(url, cookie);
            },
            m_browser.deleteCookie, m_browser.runScript);

    kacctoutsdk::IAccount* account = m_isOn ? corvane::currentAccount() : nullptr;
    const QStringList all = origins();
    // Includes services that have moved, and cookies that are older than their session because no page was
    // open when it ended.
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
