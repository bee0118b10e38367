#pragma once

#include "AccountStore.h"
#include "CurrentAccount.h"
#include "MultiAccount.h"
#include "WebAuthService.h"

#include <QObject>
#include <QPointer>

#include <memory>
#include <mutex>

class SignInDialog;
namespace platform {
class Broadcast;
}

// The accounts of this machine for one program: signs in and out, and tells what has changed, here or in
// another program of the suite. There is one in each process; it outlives stop(), since other threads may be
// asking it.
class AccountSdk : public QObject,
                   public kacctoutsdk::IAccountSdk,
                   public kacctoutsdk::IAccountService,
                   public kacctoutsdk::IEnterpriseTeam
{
    Q_OBJECT

public:
    static AccountSdk& instance();

    void stop();

    // As they are now; from any thread. Without a user id nobody is signed in.
    Accounts accounts() const;
    Account currentAccount() const;

    // Of several that are signed in: goes on as this one; ends one; lets somebody sign in besides.
    bool switchTo(const QString& userId);
    bool signOut(const QString& userId);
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
    // What the user says of the own account: "kind", "companyId", "companyName", "coaId", and under
    // "privileges" by name "amount", "used" and "end". What isn't named stays; a privilege without values
    // goes.
    Q_INVOKABLE bool changeAccount(const QVariantMap& values);
    // Opens the purchase dialog over a window, whose id is "parentWidget". "csource" stands in its page's
    // address as it is. False when there is no service to buy from.
    Q_INVOKABLE bool upgradeMember(const QVariantMap& parameters);

public Q_SLOTS:
    void onDomainConfigUpdated(const QVariantMap& configuration);

    // The account client passes them all on. Some tell of what accounts of this machine don't have.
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
    bool change(const std::function<bool(Accounts& accounts)>& change);
    void update();
    void announce(const Accounts& before, const Accounts& now);
    void announcePrivileges(const Account& before, const Account& now);

    mutable std::mutex m_mutex;
    Accounts m_accounts;
    std::unique_ptr<AccountStore> m_store;
    std::unique_ptr<platform::Broadcast> m_news;
    CurrentAccount m_current{*this};
    WebAuthService m_webAuthService;
    MultiAccount m_multiAccount{*this};
    QPointer<SignInDialog> m_dialog;
    QVariantMap m_wantedLogin; // what the dialog is open for
    bool m_isSignInBeside = false;
    struct
    {
        QString sessionId;
        QVariantMap parameters;
    } m_lastLogin;
    bool m_isSwitching = false;
};
