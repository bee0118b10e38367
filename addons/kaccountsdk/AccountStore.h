#pragma once

#include "services/account/AccountRecords.h"

#include <functional>
#include <vector>

// One of the accounts that this machine's user has made.
struct Account
{
    QString userId = {};
    QString name = {};
    QString password = {}; // see AccountPassword.h
    int kind = 1;          // 1 for a person, 2 for a company, 3 for a person in a company
    QString companyId = {};
    QString companyName = {};
    QString coaId = {};
    QString region = {}; // where the account was made, as "DE"
    QMap<QString, kacctoutsdk::_PrivilegeInfo> privileges = {};
    // Where a session is, the account is signed in.
    QString sessionId = {};
    QString loginSource = {}; // what the session was begun for
};

struct Accounts
{
    const Account* find(const QString& userId) const;
    Account* find(const QString& userId);
    const Account* findByName(const QString& name) const;
    // Of those who are signed in the one that the suite works with; null when there is none.
    const Account* current() const;
    QString sessionId() const { return current() ? current()->sessionId : QString(); }
    // The current one comes first.
    std::vector<Account> signedIn() const;

    std::vector<Account> all = {};
    QString currentUserId = {}; // also after signing out
};

// The accounts' file among the user's data, which only this user can read. Every program of the suite reads
// it whole and changes it under a lock, so it is the same for all.
class AccountStore
{
public:
    explicit AccountStore(const QString& path);

    // False when there is a file that can't be read or isn't one of accounts. No file means no accounts.
    bool read(Accounts& accounts) const;
    // Gives a file that is none of accounts another name, so that people can sign in. False when the file
    // can't be read.
    bool putAsideIfDamaged() const;
    // The function changes what is there now; answering false, it leaves the file alone.
    bool change(const std::function<bool(Accounts& accounts)>& change) const;

private:
    bool putAside() const;

    const QString m_path;
};
