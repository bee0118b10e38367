#include "filedialog/controls/KDrawCheckBox.h"

#include "ui/draw/PlainText.h"

KDrawCheckBox::KDrawCheckBox(int id, const QString& text, bool isChecked)
{
    setObjectName(QString::number(id));
    setText(text);
    // The text is cut if several options share a row.
    setToolTip(plainToolTip(text));
    setChecked(isChecked);
}

#include "moc_KDrawCheckBox.cpp"
