#pragma once

#include "AccountDialogs.h"

#include "ui/windows/NuvoContentDlg.h"

class QLabel;
class QLineEdit;

// A dialog in which the user signs in or creates an account. It stays open until that has succeeded or the
// user cancels. Deletes itself when closed.
class SignInDialog : public NuvoContentDlg
{
    Q_OBJECT

public:
    SignInDialog(const QString& lastName, accountdialogs::SignIn signIn, QWidget* parent);

    void onLeftButtonClicked() override;

protected:
    void init() override;

private:
    void showNeeds();

    const accountdialogs::SignIn m_signIn;
    QLineEdit* m_name;
    QLineEdit* m_password;
    QLabel* m_problem;
};
