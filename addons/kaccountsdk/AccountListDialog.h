#pragma once

#include "AccountStore.h"

#include "ui/windows/NuvoContentDlg.h"

class NuvoListWidget;

// A dialog that shows the accounts that are signed in. The user can switch to another one, or sign in with an
// additional one. Deletes itself when closed.
class AccountListDialog : public NuvoContentDlg
{
    Q_OBJECT

public:
    AccountListDialog(const Accounts& accounts, QWidget* parent);

    void onLeftButtonClicked() override;
    void onMiddleButtonClicked() override;

Q_SIGNALS:
    void chosen(const QString& userId);
    void anotherWanted();

private:
    NuvoListWidget* m_list;
};
