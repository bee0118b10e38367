#pragma once

#include "filedialog/KslInputBox.h"

// Asks for a file with the suite's dialog. Returns an empty string if the user cancels.
inline QString chosenFile(QWidget* owner, const QString& title, const QString& filters)
{
    KslInputBox::Parameters input{{"Title", title}, {"Filters", filters}, {"Index", "1"}};
    KslInputBox::Parameters output;
    KslInputBox dialog;
    dialog.init(nullptr, nullptr, &input, &output, false);
    return dialog.showModal(owner, 1).value(0);
}
