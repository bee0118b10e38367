#pragma once

#include "services/account/AccountRecords.h"

#include <QPointer>
#include <QVariant>

class QJsonObject;
class QNetworkCookie;
class QNetworkCookieJar;
class QNetworkRequest;
class QSize;
class QUrl;
class QWidget;

// What the account add-on offers, and what it wants of the library. Objects belong to who made them; records
// that are returned are copies. The add-on answers callbacks on the GUI thread.
namespace kacctoutsdk {

// The library's side: the add-on writes its log and its usage events through it, from any thread.
class IAccountContext
{
public:
    // Reports the event for one in oneIn users.
    virtual void postGeneralEvent(const QString& name, const QMap<QString, QString>& values,
                                  int oneIn = 1) = 0;
    virtual void writeInfo(const QString& tag, const QString& message) = 0;
    virtual void writeWarning(const QString& tag, const QString& message) = 0;
    virtual void writeError(const QString& tag, const QString& message) = 0;

protected:
    ~IAccountContext() = default;
};

// The library's side: lets a company's account bring its own servers.
class IDomainMgrProxy
{
public:
    virtual ~IDomainMgrProxy() = default;

    virtual bool setCustomDomain(const QString& configUrls, const QString& config, QString& cachePath) = 0;
    virtual bool loadCustomDomain(const QString& configUrls) = 0;
    virtual void clearCustomDomain() = 0;
    virtual bool removeCustomDomain(const QString& configUrls) = 0;
    virtual bool isUseCustomDomain() = 0;
    virtual QString customDomain() = 0;
    virtual QString getDomainUrl(const QString& service) = 0;
};

// Each call answers 0 when the callback will follow, else an error code and no callback.
class IAccountPrivilege
{
public:
    using InfoCallback =
        std::function<void(QObject* context, const QMap<QString, _PrivilegeInfo>& privileges)>;
    using JsonCallback = std::function<void(PrivilegeStatus status, const QJsonObject& answer)>;

    virtual int getPrivilegeInfo(const QStringList& ids, QObject* context, InfoCallback callback) = 0;
    virtual int getMerchandises(PurchaseInfo& purchases) = 0;
    virtual int getPrivilegeEffected(const QString& id, QObject* context, JsonCallback callback) = 0;
    virtual int listUserConsumedFlow(const QVariantMap& request, QObject* context, JsonCallback callback) = 0;
    virtual int listPrivilegeConsumedFlow(const QVariantMap& request, QObject* context,
                                          JsonCallback callback) = 0;

protected:
    ~IAccountPrivilege() = default;
};

class IAccount
{
public:
    virtual AccountSessionInfo sessionInfo() = 0;
    virtual AccountBaseInfo baseInfo() = 0;
    virtual UserInfo userInfo() = 0;
    virtual MemberInfo memberInfo() = 0;
    virtual QList<AccountListItem> accountList() = 0;
    virtual bool isAvailable() = 0;
    virtual bool isLogined() = 0;
    virtual QString userId() = 0;
    // 1 for a person, 2 for a company, 3 for a person who belongs to a company when there is an id of one.
    virtual int kind() = 0;
    virtual QString currentCompanyId() = 0;
    virtual QString coaId() = 0; // of the company's region, where that has servers of its own
    virtual QString cookie() = 0;
    // What the session was begun for, as the program said that asked for it.
    virtual QString loginSource() = 0;
    virtual bool isPlusVerCompanyAccount() = 0;
    virtual bool isCompanyAccount() = 0;
    virtual bool isMultiAccount() = 0;
    virtual IAccountPrivilege* privilegeService() = 0; // may be null

protected:
    ~IAccount() = default;
};

// Programs add what the servers are told of an account's use.
class IAccountInfoHub
{
public:
    virtual void registerAccountInfoProvider(const QString& source, QPointer<QObject> context,
                                             std::function<QVariantMap()> provider) = 0;
    virtual void updateAccountInfo(const QString& source, QPointer<QObject> context,
                                   const QVariantMap& information) = 0;

protected:
    ~IAccountInfoHub() = default;
};

class IDomainServiceHost
{
public:
    virtual bool setDomainMgrProxy(IDomainMgrProxy* proxy) = 0;

protected:
    ~IDomainServiceHost() = default;
};

// The add-on's half of IAuthProvider, without downloads.
class IWebAuthService
{
public:
    using OpenCallback =
        std::function<void(bool ok, const QString& url, QPointer<QObject> context, bool& isHandled)>;

    virtual bool authorizeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) = 0;
    virtual bool completeRequest(QNetworkRequest* request, const QString& method, const QUrl& url) = 0;
    virtual bool fillCookieJar(QNetworkCookieJar* jar, const QUrl& url) = 0;
    virtual bool mergeCookies(QNetworkCookieJar* jar, const QVariantMap& cookies, const QUrl& url) = 0;
    virtual bool mergeHeaderCookies(QNetworkCookieJar* jar, const QVariantMap& headers, const QUrl& url) = 0;
    virtual bool
    attachBrowserCookies(QObject* browser,
                         std::function<void(const QString& url, const QNetworkCookie& cookie)> setCookie,
                         std::function<void(const QString& url, const QString& name)> deleteCookie,
                         std::function<void(const QString& script)> runScript) = 0;
    virtual bool authorizeBrowserRequest(QObject* browser, void* request) = 0;
    virtual bool getAuthHeaders(QVariantMap& headers, const QString& kind, const QUrl& url) = 0;
    virtual bool getCookieHeaders(QVariantMap& headers, const QUrl& url) = 0;
    virtual QString authValue(uint selector) = 0;
    virtual bool openUrl(const QString& url, QPointer<QObject> context, OpenCallback callback) = 0;

protected:
    ~IWebAuthService() = default;
};

// Several accounts at once. A request may carry a callback under "callbackTask".
class IMultiAccount
{
public:
    virtual bool switchAccount(const QVariantMap& request) = 0;
    virtual bool removeAccount(const QVariantMap& request) = 0;
    virtual bool showAccountListDlg(const QVariantMap& request) = 0;
    virtual bool showLoginPageDlg(const QVariantMap& request) = 0;
    virtual bool addAccount(const QVariantMap& request) = 0;

protected:
    ~IMultiAccount() = default;
};

// Hears of the teams that users create for their companies.
class IEnterpriseTeam
{
public:
    // The values say in "source" where in the suite that was.
    virtual void notifyCreated(const QVariantMap& values) = 0;

protected:
    ~IEnterpriseTeam() = default;
};

// Set up in this order, then run.
class IUnifiedPayDialog
{
public:
    virtual void setMode(int mode) = 0;
    virtual void setModal(bool isModal) = 0;
    virtual void setParent(QWidget* parent) = 0;
    virtual void setSize(const QSize& size) = 0;
    virtual void setUrl(const QString& url) = 0;
    virtual QObject* run() = 0;

protected:
    ~IUnifiedPayDialog() = default;
};

// Any of them may be null.
class IAccountService
{
public:
    virtual IAccountInfoHub* accountInfoHub() = 0;
    virtual IDomainServiceHost* domainServiceHost() = 0;
    virtual IWebAuthService* webAuthService() = 0;
    virtual IMultiAccount* multiAccount() = 0;
    virtual IEnterpriseTeam* enterpriseTeam() = 0;
    virtual IUnifiedPayDialog* createUnifiedPayDialog() = 0;
    // Of the services that learn which language the user reads.
    virtual QStringList webAddresses() = 0;

protected:
    ~IAccountService() = default;
};

class IAccountSdk
{
public:
    virtual bool init(const QVariantMap& environment, IAccountContext* context) = 0;
    virtual bool isEnable(const QString& feature) = 0;
    virtual bool isSwitching() = 0;
    virtual bool isNeedAutoLogin() = 0;
    virtual bool login(const QVariantMap& parameters) = 0;
    virtual bool logout(const QVariantMap& parameters) = 0;
    virtual bool sign(const QVariantMap& values, QVariantMap& signedValues) = 0;
    virtual QVariant query(const QString& name, const QVariant& defaultValue) = 0;
    // An empty name means the current account; null when there is none.
    virtual IAccount* getAccount(const QString& name) = 0;
    virtual IAccountService* getAccountService() = 0;
    // Carries the signals, and further methods by name.
    virtual QObject* getInternalSdk() = 0;

protected:
    ~IAccountSdk() = default;
};

} // namespace kacctoutsdk
