#pragma once

#include "AccountStore.h"

#include "ui/windows/NuvoContentDlg.h"

class NuvoListWidget;

// Shows who is signed in, lets the user go on as another of them or sign somebody in besides. Deletes itself.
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
