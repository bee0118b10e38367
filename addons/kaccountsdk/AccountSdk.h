#pragma once

#include "AccountStore.h"
#include "CurrentAccount.h"
#include "MultiAccount.h"

#include <QObject>
#include <QPointer>

#include <atomic>
#include <memory>
#include <mutex>

class QDialog;
class WebAuthService;
namespace platform {
class Broadcast;
}

// Manages the accounts of this machine for a program. Signs users in and out, and reports changes, including
// those by other programs of the suite. Each process has one object. It isn't deleted by stop(), because
// other threads may use it.
class AccountSdk : public QObject,
                   public kacctoutsdk::IAccountSdk,
                   public kacctoutsdk::IAccountService,
                   public kacctoutsdk::IEnterpriseTeam
{
    Q_OBJECT

public:
    static AccountSdk& instance();

    void stop();

    // Returns the current accounts. If the current user ID is empty, nobody is signed in. Thread-safe.
    Accounts accounts() const;
    Account currentAccount() const;

    // Switches to another account. Returns false if it isn't signed in.
    bool switchTo(const QString& userId);
    bool signOut(const QString& userId);
    // Signs in an additional account. The others stay signed in.
    bool signInBeside(const QVariantMap& parameters);

    bool init(const QVariantMap& environment, kacctoutsdk::IAccountContext* context) override;
    bool isEnable(const QString& feature) override;
    bool isSwitching() override;
    bool isNeedAutoLogin() override;
    bool login(const QVariantMap& parameters) override;
    bool logout(const QVariantMap& parameters) override;
    bool sign(const QVariantMap& values, QVariantMap& signedValues) override;
    QVariant query(const QString& name, const QVariant& defaultValue) override;
    kacctoutsdk::IAccount* getAccount(const QString& name) override;
    kacctoutsdk::IAccountService* getAccountService() override;
    QObject* getInternalSdk() override;

    kacctoutsdk::IAccountInfoHub* accountInfoHub() override;
    kacctoutsdk::IDomainServiceHost* domainServiceHost() override;
    kacctoutsdk::IWebAuthService* webAuthService() override;
    kacctoutsdk::IMultiAccount* multiAccount() override;
    kacctoutsdk::IEnterpriseTeam* enterpriseTeam() override;
    kacctoutsdk::IUnifiedPayDialog* createUnifiedPayDialog() override;
    QStringList webAddresses() override;

    void notifyCreated(const QVariantMap& team) override;

    Q_INVOKABLE QString generateConfirmId() const;
    Q_INVOKABLE QVariantMap getLastLoginParams() const;
    // Changes data of the current account: "kind", "companyId", "companyName", "coaId", and in "privileges",
    // keyed by name, "amount", "used" and "end". Other data is left unchanged. A privilege without values is
    // removed.
    Q_INVOKABLE bool changeAccount(const QVariantMap& values);
    // Opens the purchase dialog for the window with the ID "parentWidget". "csource" is added to the page's
    // address unchanged. Returns false if there is no service for purchases.
    Q_INVOKABLE bool upgradeMember(const QVariantMap& parameters);

public Q_SLOTS:
    void onDomainConfigUpdated(const QVariantMap& configuration);

    // The account client forwards all these signals. Some are never emitted, because accounts of this machine
    // don't have the feature.
Q_SIGNALS:
    void beforeAccountChanged();
    void currentAccountChanged();
    void loginInfoChanged();
    void userInfoChanged();
    void memberInfoChanged();
    void companyInfoChanged();
    void companyServiceSpaceInfoChanged();
    void accountListInfoChanged();
    void accountInfoReady();
    void userSettingInfoChanged();
    void unreadMessageInfoChanged();
    void deviceInfoChanged();
    void authInfoChanged();
    void operationInfoChanged();
    void accountOnline();
    void accountOffline();
    void vistorModeChanged(const bool& isVisitor);
    void accountEventNotify(kacctoutsdk::AccountEventType type, const QVariant& value);
    void initFinished();
    void aboutToQuit();
    void privilegeInfoChanged();
    void privilegeInfoReady();
    void merchandiseInfoChanged();
    void privilegeStatusChanged(int status);
    void privilegeInfoChangedWithDetail(const QList<kacctoutsdk::PrivilegeChangeInfo>& privileges,
                                        const QList<kacctoutsdk::PrivilegeChangeInfo>& merchandises);

private:
    bool showSignIn(const QVariantMap& parameters, bool isBeside);
    QString signIn(const QString& name, const QString& password, bool isNew);
    bool change(const std::function<bool(Accounts& accounts)>& change, QString* error = nullptr);
    void update();
    void updateBrowserCookies();
    void announce(const Accounts& before, const Accounts& now);
    void announcePrivileges(const Account& before, const Account& now);

    mutable std::mutex m_mutex;
    Accounts m_accounts;
    std::unique_ptr<AccountStore> m_store;
    std::unique_ptr<platform::Broadcast> m_news;
    CurrentAccount m_current{*this};
    // Null until webAuthService() is first called, by any thread.
    std::atomic<WebAuthService*> m_webAuthService = nullptr;
    MultiAccount m_multiAccount{*this};
    QPointer<QDialog> m_dialog;
    QVariantMap m_wantedLogin; // the request for which the sign-in dialog was opened
    bool m_isSignInBeside = false;
    bool m_isSigningIn = false; // while the program is notified, before the sign-in dialog closes
    struct
    {
        QString sessionId;
        QVariantMap parameters;
    } m_lastLogin;
    bool m_isSwitching = false;
};
