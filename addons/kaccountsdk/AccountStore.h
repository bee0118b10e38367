#pragma once

#include "services/account/AccountRecords.h"

#include <functional>
#include <vector>

// An account that the user of this machine has created.
struct Account
{
    QString userId = {};
    QString name = {};
    QString password = {}; // a hash, see AccountPassword.h
    int kind = 1;          // 1 for a person, 2 for a company, 3 for a member of a company
    QString companyId = {};
    QString companyName = {};
    QString coaId = {};
    QString region = {}; // the country in which the account was created, for example "DE"
    QMap<QString, kacctoutsdk::_PrivilegeInfo> privileges = {};
    // The account is signed in if this isn't empty.
    QString sessionId = {};
    QString loginSource = {}; // the purpose of the sign-in
};

struct Accounts
{
    const Account* find(const QString& userId) const;
    Account* find(const QString& userId);
    const Account* findByName(const QString& name) const;
    // Returns the account that the suite uses, or null if nobody is signed in.
    const Account* current() const;
    QString sessionId() const { return current() ? current()->sessionId : QString(); }
    // Returns all accounts that are signed in, beginning with the current one.
    std::vector<Account> signedIn() const;

    std::vector<Account> all = {};
    QString currentUserId = {}; // stays set after signing out
};

// Stores the accounts in a file that only this user can read. All programs of the suite read the whole file,
// and lock it to change it.
class AccountStore
{
public:
    explicit AccountStore(const QString& path);

    // Reads the accounts. If there is no file, there are no accounts. If the file is damaged or can't be
    // read, returns false.
    bool read(Accounts& accounts) const { return examine(accounts) == Valid; }
    // If the file is damaged, renames it, so that users can sign in again. Returns false if the file can't be
    // read.
    bool putAsideIfDamaged() const;
    // Calls `change` with the current accounts, and stores them if it returns true. If they can't be written,
    // sets `error` and returns false.
    bool change(const std::function<bool(Accounts& accounts)>& change, QString& error) const;

private:
    enum State { Valid, Damaged, Unreadable };
    State examine(Accounts& accounts) const;
    bool putAside() const;

    const QString m_path;
};
