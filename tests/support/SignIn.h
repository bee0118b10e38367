#pragma once

#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QApplication>
#include <QLabel>
#include <QLineEdit>
#include <QPointer>

namespace support {

const QString Password = "correct horse";

// Fills the sign-in dialog, by default for a new account. Returns the dialog's error message, or an empty
// string on success.
inline QString fillSignInDialog(const QString& name, const QString& password = Password, bool isNew = true)
{
    for (QWidget* const window : QApplication::topLevelWidgets()) {
        const QPointer<NuvoContentDlg> dialog = qobject_cast<NuvoContentDlg*>(window);
        if (!dialog || !dialog->isVisible())
            continue;
        const QList<QLineEdit*> fields = dialog->findChildren<QLineEdit*>();
        fields[0]->setText(name);
        fields[1]->setText(password);
        dialog->setChecked(isNew);
        dialog->onLeftButtonClicked();
        QString problem;
        if (!dialog)
            return problem;
        for (const QLabel* const label : dialog->findChildren<QLabel*>()) {
            if (dialog->isVisible() && label->foregroundRole() == QPalette::BrightText)
                problem = label->text();
        }
        delete dialog;
        return problem;
    }
    return "no dialog is shown";
}

// Opens the sign-in dialog and fills it.
inline QString signIn(const QString& name, const QString& password = Password, bool isNew = true,
                      const QVariantMap& parameters = {})
{
    return corvane::accountSdk()->login(parameters) ? fillSignInDialog(name, password, isNew) : "no dialog";
}

} // namespace support
