#include "AccountDialogs.h"

#include "AccountListDialog.h"
#include "SignInDialog.h"

#include "ui/draw/Scaling.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlg.h"

QDialog* accountdialogs::corvane_createSignInDialog(const QString& lastName, const SignIn& signIn,
                                                    QWidget* parent)
{
    return new SignInDialog(lastName, signIn, parent);
}

QDialog* accountdialogs::corvane_createAccountList(const Accounts& accounts, const ListActions& actions,
                                                   QWidget* parent)
{
    auto* const dialog = new AccountListDialog(accounts, parent);
    QObject::connect(dialog, &AccountListDialog::chosen, actions.context, actions.switchTo);
    QObject::connect(dialog, &AccountListDialog::anotherWanted, actions.context, actions.signInAnother);
    return dialog;
}

QObject* accountdialogs::corvane_showPayDialog(const QString& url, const QSize& size, bool isModal,
                                               bool isClosable, QWidget* parent)
{
    auto* const dialog = new KxLumioUnifyPayDlg(parent, size.width(), size.height(), isModal, isClosable, 0);
    dialog->showWindow(url);
    // The purchase page defines its own size. For other pages, the caller sets it.
    if (!size.isEmpty()) {
        QRect place(QPoint(), Scaling::dpiScaledSize(size).boundedTo(dialog->size()));
        place.moveCenter(dialog->geometry().center());
        dialog->setGeometry(place);
    }
    return dialog;
}

void accountdialogs::corvane_showPurchasePage(const QString& query, QWidget* parent)
{
    (new KxLumioUnifyPayDlg(parent, 0, 0, true, true, 0))->showWindowByQueryString(query);
}
