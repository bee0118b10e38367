#pragma once

#include <QStyledItemDelegate>

// Shows files in a list. When one is renamed, what is typed leaves its suffix unchanged.
class FileNameDelegate : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    void setEditorData(QWidget* editor, const QModelIndex& index) const override;
};
