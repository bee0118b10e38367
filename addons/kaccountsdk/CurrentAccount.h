#pragma once

#include "services/account/AccountInterfaces.h"

class AccountSdk;

// Gives access to the account that is currently signed in. If there is none, all values are empty.
// Thread-safe.
class CurrentAccount : public kacctoutsdk::IAccount, public kacctoutsdk::IAccountPrivilege
{
public:
    explicit CurrentAccount(const AccountSdk& sdk)
        : m_sdk(sdk)
    {}
    virtual ~CurrentAccount() = default;

    kacctoutsdk::AccountSessionInfo sessionInfo() override;
    kacctoutsdk::AccountBaseInfo baseInfo() override;
    kacctoutsdk::UserInfo userInfo() override;
    kacctoutsdk::MemberInfo memberInfo() override;
    QList<kacctoutsdk::AccountListItem> accountList() override;
    bool isAvailable() override;
    bool isLogined() override;
    QString userId() override;
    int kind() override;
    QString currentCompanyId() override;
    QString coaId() override;
    QString cookie() override;
    QString loginSource() override;
    bool isPlusVerCompanyAccount() override;
    bool isCompanyAccount() override;
    bool isMultiAccount() override;
    kacctoutsdk::IAccountPrivilege* privilegeService() override;

    int getPrivilegeInfo(const QStringList& ids, QObject* context, InfoCallback callback) override;
    int getMerchandises(kacctoutsdk::PurchaseInfo& purchases) override;
    int getPrivilegeEffected(const QString& id, QObject* context, JsonCallback callback) override;
    int listUserConsumedFlow(const QVariantMap& request, QObject* context, JsonCallback callback) override;
    int listPrivilegeConsumedFlow(const QVariantMap& request, QObject* context,
                                  JsonCallback callback) override;

private:
    const AccountSdk& m_sdk;
};
