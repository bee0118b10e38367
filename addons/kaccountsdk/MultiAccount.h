#pragma once

#include "services/account/AccountInterfaces.h"

#include <QObject>
#include <QPointer>

class AccountSdk;
class QWidget;

// Manages several accounts that are signed in at the same time. The suite uses one of them, and the user can
// switch to another one.
class MultiAccount : public QObject, public kacctoutsdk::IMultiAccount
{
public:
    explicit MultiAccount(AccountSdk& sdk)
        : m_sdk(sdk)
    {}
    ~MultiAccount() override = default;

    // Switches to another account. Returns false if that isn't possible. The request's callback is called
    // later.
    bool switchAccount(const QVariantMap& request) override;
    bool removeAccount(const QVariantMap& request) override;
    bool showAccountListDlg(const QVariantMap& request) override;
    bool showLoginPageDlg(const QVariantMap& request) override;
    // Adds an account that is signed in. The request must contain its session. Returns false if the session
    // is invalid.
    bool addAccount(const QVariantMap& request) override;

    void closeDialogs();

private:
    bool isSignedIn(const QString& userId) const;

    AccountSdk& m_sdk;
    QPointer<QWidget> m_dialog;
};
