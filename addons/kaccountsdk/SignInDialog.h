#pragma once

#include "ui/windows/NuvoContentDlg.h"

class QLabel;
class QLineEdit;

// Asks who signs in, or makes a new account. It stays open until that has worked or the user gives up.
// Deletes itself.
class SignInDialog : public NuvoContentDlg
{
    Q_OBJECT

public:
    // Answers what went wrong, or nothing.
    using SignIn = std::function<QString(const QString& name, const QString& password, bool isNew)>;

    SignInDialog(const QString& lastName, SignIn signIn, QWidget* parent);

    void onLeftButtonClicked() override;

protected:
    void init() override;

private:
    void showNeeds();

    const SignIn m_signIn;
    QLineEdit* m_name;
    QLineEdit* m_password;
    QLabel* m_problem;
};
