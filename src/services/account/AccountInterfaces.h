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

// The interfaces between the library and the account add-on. Each side owns the objects that it creates;
// returned records are copies. The add-on calls callbacks on the GUI thread.
namespace kacctoutsdk {

// Writes the add-on's log and sends its usage events. Implemented by the library. Thread-safe.
class IAccountContext
{
public:
    // Sends the event only for one in oneIn users.
    virtual void postGeneralEvent(const QString& name, const QMap<QString, QString>& values,
                                  int oneIn = 1) = 0;
    virtual void writeInfo(const QString& tag, const QString& message) = 0;
    virtual void writeWarning(const QString& tag, const QString& message) = 0;
    virtual void writeError(const QString& tag, const QString& message) = 0;

protected:
    ~IAccountContext() = default;
};

// Lets a company's account use the company's own servers. Implemented by the library.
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

// Provides information about what an account may use and has bought. The functions return 0 if callback will
// be called, or else an error code.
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

// An account of the suite.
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
    // Returns 1 for a personal account, 2 for a company account, or 3 for a personal account that belongs to
    // a company.
    virtual int kind() = 0;
    virtual QString currentCompanyId() = 0;
    virtual QString coaId() = 0; // ID of the company's region if it has its own servers
    virtual QString cookie() = 0;
    // Returns the purpose that the program named when it started the sign-in.
    virtual QString loginSource() = 0;
    virtual bool isPlusVerCompanyAccount() = 0;
    virtual bool isCompanyAccount() = 0;
    virtual bool isMultiAccount() = 0;
    virtual IAccountPrivilege* privilegeService() = 0; // may be null

protected:
    ~IAccount() = default;
};

// Collects information about how an account is used. Programs provide it for the servers.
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

// Gives the add-on access to the library's service addresses.
class IDomainServiceHost
{
public:
    virtual bool setDomainMgrProxy(IDomainMgrProxy* proxy) = 0;

protected:
    ~IDomainServiceHost() = default;
};

// The add-on's counterpart of IAuthProvider. Adds the account's cookies and headers to requests and web
// views, but not to downloads.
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

// Manages several accounts that are signed in. A request can contain a callback in "callbackTask".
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

// Is notified of teams that users create for their companies.
class IEnterpriseTeam
{
public:
    // Called when a team has been created. "source" in `values` is the place in the suite where that
    // happened.
    virtual void notifyCreated(const QVariantMap& values) = 0;

protected:
    ~IEnterpriseTeam() = default;
};

// A dialog in which the user can pay. Call the setters in the order of their declaration, then run().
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

// The add-on's services. Each of them can be null.
class IAccountService
{
public:
    virtual IAccountInfoHub* accountInfoHub() = 0;
    virtual IDomainServiceHost* domainServiceHost() = 0;
    virtual IWebAuthService* webAuthService() = 0;
    virtual IMultiAccount* multiAccount() = 0;
    virtual IEnterpriseTeam* enterpriseTeam() = 0;
    virtual IUnifiedPayDialog* createUnifiedPayDialog() = 0;
    // Returns the addresses of the services that are notified of the user's language.
    virtual QStringList webAddresses() = 0;

protected:
    ~IAccountService() = default;
};

// The add-on's main object.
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
    // Returns the account with that name, or the current one if `name` is empty. Returns null if there is
    // none.
    virtual IAccount* getAccount(const QString& name) = 0;
    virtual IAccountService* getAccountService() = 0;
    // Returns the object that emits the add-on's signals and has further methods, which are called by name.
    virtual QObject* getInternalSdk() = 0;

protected:
    ~IAccountSdk() = default;
};

} // namespace kacctoutsdk

// The functions of the account add-on.
extern "C" {
Q_DECL_EXPORT bool InitAccountInterface();
Q_DECL_EXPORT bool GetAccountInterface(kacctoutsdk::IAccountSdk** sdk);
Q_DECL_EXPORT void UninitAccountInterface();
}
