#include "filedialog/controls/KDrawCheckBox.h"

#include "ui/draw/PlainText.h"

KDrawCheckBox::KDrawCheckBox(int id, const QString& text, bool isChecked)
{
    setObjectName(QString::number(id));
    setText(text);
    // Several options can leave it too little room.
    setToolTip(plainToolTip(text));
    setChecked(isChecked);
}

#include "moc_KDrawCheckBox.cpp"
