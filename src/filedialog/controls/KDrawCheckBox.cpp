#include "filedialog/controls/KDrawCheckBox.h"

KDrawCheckBox::KDrawCheckBox(int id, const QString& text, bool isChecked)
{
    setObjectName(QString::number(id));
    setText(text);
    setChecked(isChecked);
}

#include "moc_KDrawCheckBox.cpp"
