#pragma once

#include "ui/controls/NuvoCheckBox.h"

// An option of the file dialog, named by its number.
class CORVANE_EXPORT KDrawCheckBox : public NuvoCheckBox
{
    Q_OBJECT

public:
    KDrawCheckBox(int id, const QString& text, bool isChecked);
};
