#pragma once

#include <QStyledItemDelegate>

// Shows files in a list. Only names that are cut have tool tips. When the user renames a file, its name is
// selected without the suffix.
class FileNameDelegate : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    void setEditorData(QWidget* editor, const QModelIndex& index) const override;
    bool helpEvent(QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option,
                   const QModelIndex& index) override;

protected:
    virtual bool isCut(const QStyleOptionViewItem& option, const QModelIndex& index) const;
};
