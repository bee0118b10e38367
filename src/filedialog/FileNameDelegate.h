#pragma once

#include <QStyledItemDelegate>

// Shows files in a list. When the user renames a file, its name is selected without the suffix.
class FileNameDelegate : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    void setEditorData(QWidget* editor, const QModelIndex& index) const override;
};
