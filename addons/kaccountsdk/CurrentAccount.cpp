#include "CurrentAccount.h"

#include "AccountSdk.h"

#include <QJsonObject>
#include <QPointer>

using namespace kacctoutsdk;

namespace {

enum Error { NoError, NotSignedIn, NoSuchPrivilege, NotAvailable };

bool belongsToCompany(const Account& account)
{
    return account.kind == 2 || (account.kind == 3 && account.companyId.toLongLong() > 0);
}

// Calls a function later on the GUI thread, unless its context was deleted.
template<typename Call>
int answerLater(const AccountSdk& sdk, QObject* context, Call call)
{
    const auto answer = [call, hasContext = context != nullptr, guard = QPointer<QObject>(context)] {
        if (!hasContext || guard)
            call(guard.data());
    };
    QMetaObject::invokeMethod(const_cast<AccountSdk*>(&sdk), answer, Qt::QueuedConnection);
    return NoError;
}

} // namespace

AccountSessionInfo CurrentAccount::sessionInfo()
{
    const Accounts accounts = m_sdk.accounts();
    AccountSessionInfo session;
    if (accounts.current()) {
        session.isValid = true;
        session.state = 1;
        session.sessionId = accounts.sessionId();
        QStringList all;
        for (const Account& account : accounts.signedIn())
            all << account.sessionId;
        session.sessionIds = all.join(',');
        session.loginMode = "local";
        session.region = accounts.current()->region;
    }
    return session;
}

AccountBaseInfo CurrentAccount::baseInfo()
{
    const Account account = m_sdk.currentAccount();
    return {!account.userId.isEmpty(), belongsToCompany(account)};
}

UserInfo CurrentAccount::userInfo()
{
    const Account account = m_sdk.currentAccount();
    UserInfo user;
    user.isPersonalAccount = !account.userId.isEmpty() && !belongsToCompany(account);
    user.isCompanyAccountInMultiAccount = belongsToCompany(account) && isMultiAccount();
    user.userName = user.nickName = account.name;
    user.loginType = "local";
    user.companyId = account.companyId;
    user.companyName = account.companyName;
    return user;
}

// Returns no membership, because accounts of this machine have only privileges.
MemberInfo CurrentAccount::memberInfo()
{
    MemberInfo member;
    if (isLogined())
        member.data = R"({"vip":{"memberid":0}})";
    return member;
}

QList<AccountListItem> CurrentAccount::accountList()
{
    const Accounts accounts = m_sdk.accounts();
    QList<AccountListItem> items;
    for (const Account& account : accounts.signedIn()) {
        AccountListItem item;
        item.isCompanyAccount = belongsToCompany(account);
        item.isCurrent = item.isMain = account.userId == accounts.currentUserId;
        item.isLogined = true;
        item.userId = account.userId;
        item.nickName = account.name;
        item.companyId = account.companyId;
        item.companyName = account.companyName;
        item.loginMode = "local";
        items << item;
    }
    return items;
}

bool CurrentAccount::isAvailable()
{
    return isLogined();
}

bool CurrentAccount::isLogined()
{
    return !userId().isEmpty();
}

QString CurrentAccount::userId()
{
    return m_sdk.currentAccount().userId;
}

int CurrentAccount::kind()
{
    return m_sdk.currentAccount().kind;
}

QString CurrentAccount::currentCompanyId()
{
    return m_sdk.currentAccount().companyId;
}

QString CurrentAccount::coaId()
{
    return m_sdk.currentAccount().coaId;
}

QString CurrentAccount::cookie()
{
    const AccountSessionInfo session = sessionInfo();
    return session.isValid ? "vek_sid=" + session.sessionId : QString();
}

QString CurrentAccount::loginSource()
{
    return m_sdk.currentAccount().loginSource;
}

bool CurrentAccount::isPlusVerCompanyAccount()
{
    return false;
}

bool CurrentAccount::isCompanyAccount()
{
    return belongsToCompany(m_sdk.currentAccount());
}

bool CurrentAccount::isMultiAccount()
{
    return m_sdk.accounts().signedIn().size() > 1;
}

IAccountPrivilege* CurrentAccount::privilegeService()
{
    return this;
}

int CurrentAccount::getPrivilegeInfo(const QStringList& ids, QObject* context, InfoCallback callback)
{
    const Account account = m_sdk.currentAccount();
    if (account.userId.isEmpty())
        return NotSignedIn;
    QMap<QString, _PrivilegeInfo> privileges;
    for (const QString& id : ids) {
        if (account.privileges.contains(id))
            privileges.insert(id, account.privileges[id]);
    }
    return answerLater(m_sdk, context, [=](QObject* caller) { callback(caller, privileges); });
}

// Returns no purchases. The user defines the privileges of an account of this machine, and buys nothing.
int CurrentAccount::getMerchandises(PurchaseInfo& purchases)
{
    purchases = {};
    purchases.serverTime = QDateTime::currentDateTime();
    return isLogined() ? NoError : NotSignedIn;
}

int CurrentAccount::getPrivilegeEffected(const QString& id, QObject* context, JsonCallback callback)
{
    const Account account = m_sdk.currentAccount();
    if (account.userId.isEmpty())
        return NotSignedIn;
    if (!account.privileges.contains(id))
        return NoSuchPrivilege;
    const _PrivilegeInfo privilege = account.privileges[id];
    const QJsonObject json{{"privilege_id", id},
                           {"value", privilege.value},
                           {"consumed", privilege.consumed},
                           {"expire_time", privilege.expireTime.toSecsSinceEpoch()}};
    return answerLater(m_sdk, context, [=](QObject*) { callback(NoError, json); });
}

// Returns nothing, because the use of privileges isn't recorded.
int CurrentAccount::listUserConsumedFlow(const QVariantMap&, QObject*, JsonCallback)
{
    return NotAvailable;
}

int CurrentAccount::listPrivilegeConsumedFlow(const QVariantMap&, QObject*, JsonCallback)
{
    return NotAvailable;
}
