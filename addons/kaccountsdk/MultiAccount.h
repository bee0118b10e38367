#pragma once

#include "services/account/AccountInterfaces.h"

#include <QObject>
#include <QPointer>

class AccountSdk;
class QWidget;

// Several accounts that are signed in at once: one of them counts, the others wait to be switched to.
class MultiAccount : public QObject, public kacctoutsdk::IMultiAccount
{
public:
    explicit MultiAccount(AccountSdk& sdk)
        : m_sdk(sdk)
    {}
    ~MultiAccount() override = default;

    // Each answers false when it can't be. A callback follows once the caller has returned.
    bool switchAccount(const QVariantMap& request) override;
    bool removeAccount(const QVariantMap& request) override;
    bool showAccountListDlg(const QVariantMap& request) override;
    bool showLoginPageDlg(const QVariantMap& request) override;
    // Whoever knows the session of an account may have it beside the others.
    bool addAccount(const QVariantMap& request) override;

    void closeDialogs();

private:
    bool isSignedIn(const QString& userId) const;

    AccountSdk& m_sdk;
    QPointer<QWidget> m_dialog;
};
