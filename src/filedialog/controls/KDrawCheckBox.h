#pragma once

#include "ui/controls/NuvoCheckBox.h"

// A check box of the file dialog. Its object name is its ControlId.
class CORVANE_EXPORT KDrawCheckBox : public NuvoCheckBox
{
    Q_OBJECT

public:
    KDrawCheckBox(int id, const QString& text, bool isChecked);
};
