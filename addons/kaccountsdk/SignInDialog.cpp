#include "SignInDialog.h"

#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

#include <QAccessible>
#include <QLineEdit>
#include <QPointer>
#include <QVBoxLayout>

SignInDialog::SignInDialog(const QString& lastName, accountdialogs::SignIn signIn, QWidget* parent)
    : NuvoContentDlg(parent, NoIcon)
    , m_signIn(std::move(signIn))
    , m_name(new QLineEdit(lastName))
    , m_password(new QLineEdit)
    , m_problem(new QLabel)
{
    setAttribute(Qt::WA_DeleteOnClose);
    setTitle(tr("Sign in"));
    setTitleHitTest(true);
    setButtonText(LeftButton, tr("&Sign in"));
    setCheckBoxText(tr("&New account"));

    m_password->setEchoMode(QLineEdit::Password);
    m_problem->setWordWrap(true);
    m_problem->setForegroundRole(QPalette::BrightText);

    auto* fields = new QWidget;
    auto* layout = new QVBoxLayout(fields);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(6));
    const auto add = [layout](const QString& title, QLineEdit* field) {
        auto* label = new NuvoLabel(title);
        label->setBuddy(field);
        layout->addWidget(label);
        layout->addWidget(field);
    };
    add(tr("N&ame"), m_name);
    add(tr("&Password"), m_password);
    layout->addWidget(m_problem);
    setCustomContentWidget(fields);

    connect(m_name, &QLineEdit::textChanged, this, &SignInDialog::showNeeds);
    connect(m_password, &QLineEdit::textChanged, this, &SignInDialog::showNeeds);
    showNeeds();
}

void SignInDialog::init()
{
    NuvoContentDlg::init();
    (m_name->text().isEmpty() ? m_name : m_password)->setFocus();
}

void SignInDialog::showNeeds()
{
    setButtonEnable(LeftButton, !m_name->text().trimmed().isEmpty() && !m_password->text().isEmpty());
    m_problem->clear();
}

void SignInDialog::onLeftButtonClicked()
{
    // If the program asks the user to sign in again when it is notified, this dialog is deleted.
    const QPointer<SignInDialog> guard(this);
    const QString problem = m_signIn(m_name->text().trimmed(), m_password->text(), isChecked());
    if (!guard)
        return;
    if (problem.isEmpty())
        return NuvoContentDlg::onLeftButtonClicked();
    m_password->selectAll();
    m_password->setFocus();
    m_problem->setText(problem);
    QAccessibleEvent alert(m_problem, QAccessible::Alert);
    QAccessible::updateAccessibility(&alert);
}

#include "moc_SignInDialog.cpp"
