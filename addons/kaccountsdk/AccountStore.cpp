#include "AccountStore.h"

#include "platform/WholeFile.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <algorithm>

namespace {

using kacctoutsdk::_PrivilegeInfo;

QJsonObject toJson(const _PrivilegeInfo& privilege)
{
    return {{"amount", privilege.value},
            {"used", privilege.consumed},
            {"end", privilege.expireTime.toUTC().toString(Qt::ISODate)}};
}

_PrivilegeInfo privilegeFrom(const QString& name, const QJsonObject& json)
{
    _PrivilegeInfo privilege;
    privilege.name = name;
    privilege.isCacheAvailable = true;
    privilege.value = qint64(json["amount"].toDouble());
    privilege.consumed = qint64(json["used"].toDouble());
    privilege.expireTime = QDateTime::fromString(json["end"].toString(), Qt::ISODate);
    return privilege;
}

QJsonObject toJson(const Account& account)
{
    QJsonObject privileges;
    for (const _PrivilegeInfo& privilege : account.privileges)
        privileges.insert(privilege.name, toJson(privilege));
    return {{"userId", account.userId},
            {"name", account.name},
            {"password", account.password},
            {"kind", account.kind},
            {"companyId", account.companyId},
            {"companyName", account.companyName},
            {"coaId", account.coaId},
            {"region", account.region},
            {"privileges", privileges},
            {"session", account.sessionId},
            {"loginSource", account.loginSource}};
}

Account accountFrom(const QJsonObject& json)
{
    Account account;
    account.userId = json["userId"].toString();
    account.name = json["name"].toString();
    account.password = json["password"].toString();
    account.kind = json["kind"].toInt(account.kind);
    account.companyId = json["companyId"].toString();
    account.companyName = json["companyName"].toString();
    account.coaId = json["coaId"].toString();
    account.region = json["region"].toString();
    account.sessionId = json["session"].toString();
    account.loginSource = json["loginSource"].toString();
    const QJsonObject privileges = json["privileges"].toObject();
    for (auto privilege = privileges.begin(); privilege != privileges.end(); ++privilege)
        account.privileges.insert(privilege.key(),
                                  privilegeFrom(privilege.key(), privilege.value().toObject()));
    return account;
}

const Account* findIf(const std::vector<Account>& accounts,
                      const std::function<bool(const Account&)>& isWanted)
{
    const auto found = std::find_if(accounts.begin(), accounts.end(), isWanted);
    return found == accounts.end() ? nullptr : &*found;
}

} // namespace

const Account* Accounts::find(const QString& userId) const
{
    return findIf(all, [&](const Account& account) { return account.userId == userId; });
}

Account* Accounts::find(const QString& userId)
{
    return const_cast<Account*>(std::as_const(*this).find(userId));
}

const Account* Accounts::current() const
{
    const Account* const account = find(currentUserId);
    return account && !account->sessionId.isEmpty() ? account : nullptr;
}

std::vector<Account> Accounts::signedIn() const
{
    std::vector<Account> accounts;
    std::copy_if(all.begin(), all.end(), std::back_inserter(accounts),
                 [](const Account& account) { return !account.sessionId.isEmpty(); });
    std::stable_partition(accounts.begin(), accounts.end(),
                          [this](const Account& account) { return account.userId == currentUserId; });
    return accounts;
}

const Account* Accounts::findByName(const QString& name) const
{
    return findIf(
        all, [&](const Account& account) { return account.name.compare(name, Qt::CaseInsensitive) == 0; });
}

AccountStore::AccountStore(const QString& path)
    : m_path(path)
{}

AccountStore::State AccountStore::examine(Accounts& accounts) const
{
    accounts = {};
    QFile file(m_path);
    if (!file.exists())
        return Valid;
    if (!file.open(QFile::ReadOnly))
        return Unreadable;
    const QByteArray text = file.readAll();
    if (file.error() != QFile::NoError)
        return Unreadable;
    const QJsonObject json = QJsonDocument::fromJson(text).object();
    if (!json["accounts"].isArray())
        return Damaged;
    for (const QJsonValue& account : json["accounts"].toArray())
        accounts.all.push_back(accountFrom(account.toObject()));
    accounts.currentUserId = json["current"].toString();
    // Older files supported only one session and store it here.
    Account* const account = accounts.find(accounts.currentUserId);
    if (account && json.contains("session")) {
        account->sessionId = json["session"].toString();
        account->loginSource = json["loginSource"].toString();
    }
    return Valid;
}

bool AccountStore::putAsideIfDamaged() const
{
    const platform::WholeFileLock lock(m_path);
    return lock.isHeld() && putAside();
}

// Locks the file, because another program may have written a valid one meanwhile.
bool AccountStore::putAside() const
{
    Accounts accounts;
    const State state = examine(accounts);
    const QString time = QDateTime::currentDateTime().toString("yyyyMMdd-HHmmss-zzz");
    return state == Valid || (state == Damaged && QFile::rename(m_path, m_path + ".damaged-" + time));
}

bool AccountStore::change(const std::function<bool(Accounts&)>& change, QString& error) const
{
    const platform::WholeFileLock lock(m_path);
    Accounts accounts;
    if (!lock.isHeld() || !putAside() || !read(accounts) || !change(accounts))
        return false;
    QJsonArray all;
    for (const Account& account : accounts.all)
        all << toJson(account);
    const QJsonObject json{{"accounts", all}, {"current", accounts.currentUserId}};
    return platform::writePrivateFile(m_path, QJsonDocument(json).toJson(), &error);
}
