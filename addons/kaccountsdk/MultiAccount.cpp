#include "MultiAccount.h"

#include "AccountDialogs.h"
#include "AccountSdk.h"

#include "core/KCoreApplication.h"
#include "ui/windows/NuvoContentDlg.h"

using namespace kacctoutsdk;

namespace {

enum Result { Switched, Failed };

QWidget* dialogParent()
{
    auto* const application = corvane::application();
    return application ? application->_getDialogParent() : nullptr;
}

} // namespace

bool MultiAccount::isSignedIn(const QString& userId) const
{
    const Accounts accounts = m_sdk.accounts();
    const Account* const account = accounts.find(userId);
    return account && !account->sessionId.isEmpty();
}

bool MultiAccount::switchAccount(const QVariantMap& request)
{
    const QString userId = request["userId"].toString();
    if (!isSignedIn(userId))
        return false;
    const auto finish = [this, userId, task = request["callbackTask"].value<SwitchAccountCallbackTask>(),
                         receiver = QPointer<QObject>(request["callbackObj"].value<QObject*>())] {
        const SwitchAccountResult result = m_sdk.switchTo(userId) ? Switched : Failed;
        if (task)
            task(result, userId);
        if (receiver)
            QMetaObject::invokeMethod(receiver, "onAccountListInfoChanged");
    };
    return QMetaObject::invokeMethod(this, finish, Qt::QueuedConnection);
}

bool MultiAccount::addAccount(const QVariantMap& request)
{
    const QString userId = request["userId"].toString();
    const Accounts accounts = m_sdk.accounts();
    const Account* const account = accounts.find(userId);
    if (!account || account->sessionId.isEmpty() || account->sessionId != request["ssid"].toString())
        return false;
    const auto finish = [this, userId, task = request["callbackTask"].value<AddAccountCallbackTask>(),
                         isSwitchWanted = request.value("bAutoSwitchAccount", true).toBool()] {
        const bool isThere = isSwitchWanted ? m_sdk.switchTo(userId) : isSignedIn(userId);
        if (task)
            task(isThere, userId);
    };
    return QMetaObject::invokeMethod(this, finish, Qt::QueuedConnection);
}

bool MultiAccount::removeAccount(const QVariantMap& request)
{
    const QString userId = request["userId"].toString();
    if (!isSignedIn(userId))
        return false;
    if (!request.value("bShowRemoveAccountDlg", true).toBool())
        return m_sdk.signOut(userId);
    delete m_dialog;
    auto* const dialog = new NuvoContentDlg(dialogParent(), NuvoContentDlg::QuestionIcon);
    m_dialog = dialog;
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setWindowModality(Qt::WindowModal);
    dialog->setTitle(AccountSdk::tr("Sign %1 out?").arg(m_sdk.accounts().find(userId)->name));
    dialog->setButtonText(NuvoContentDlg::LeftButton, AccountSdk::tr("&Sign out"));
    connect(dialog, &QDialog::finished, this, [=](int result) {
        if (result == dialog->getButtonResult(NuvoContentDlg::LeftButton))
            m_sdk.signOut(userId);
    });
    dialog->show();
    return true;
}

bool MultiAccount::showAccountListDlg(const QVariantMap& request)
{
    const auto create =
        accountdialogs::function<accountdialogs::CreateAccountList>("corvane_createAccountList");
    if (!create)
        return false;
    delete m_dialog;
    const accountdialogs::ListActions actions{this, [this](const QString& userId) { m_sdk.switchTo(userId); },
                                              [=] { showLoginPageDlg(request); }};
    m_dialog = create(m_sdk.accounts(), actions, dialogParent());
    m_dialog->show();
    return true;
}

bool MultiAccount::showLoginPageDlg(const QVariantMap& request)
{
    return m_sdk.signInBeside({{"loginSrc", request["source"]}});
}

void MultiAccount::closeDialogs()
{
    delete m_dialog;
}
