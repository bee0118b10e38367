/*
 * Shows a single information dialog and turns its result into the exit code: 0 if it was accepted,
 * 1 if it was dismissed.
 */
#include "core/KCoreApplication.h"
#include "ui/skin/SuiteSkin.h"
#include "ui/windows/NuvoContentDlg.h"

int main(int argc, char** argv)
{
    KCoreApplication application(argc, argv, "hello", "Divive", QString());
    corvane::startSkin(); // before the first widget

    NuvoContentDlg dialog(nullptr, NuvoContentDlg::InformationIcon);
    dialog.setTitle("Hello");
    dialog.setContent("This is a program of the suite.");
    return dialog.exec() == QDialog::Accepted ? 0 : 1;
}
