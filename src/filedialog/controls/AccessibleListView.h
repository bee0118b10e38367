#pragma once

#include <QListView>

// A list that reports the right items to screen readers, also if its model has several columns.
class AccessibleListView : public QListView
{
protected:
    void currentChanged(const QModelIndex& current, const QModelIndex& previous) override;
    void selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) override;
};
