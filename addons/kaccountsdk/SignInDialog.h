#pragma once

#include "ui/windows/NuvoContentDlg.h"

class QLabel;
class QLineEdit;

// A dialog in which the user signs in or creates an account. It stays open until that has succeeded or the
// user cancels. Deletes itself when closed.
class SignInDialog : public NuvoContentDlg
{
    Q_OBJECT

public:
    // Signs in. Returns an error for the user, or an empty string.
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
