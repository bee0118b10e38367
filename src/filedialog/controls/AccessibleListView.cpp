/*
 * Sends screen readers an event for each change of focus or selection, then runs
 * QAbstractItemView's handlers. QListView's own handlers are bypassed, as they would report
 * another cell.
 */
#include "filedialog/controls/AccessibleListView.h"

#include <QAccessible>

namespace {

// Reports the item as a cell of the model's table. QListView reports its row, which is another cell.
void report(QAccessible::Event type, QListView* list, const QModelIndex& item)
{
    if (!item.isValid())
        return;
    QAccessibleEvent event(list, type);
    // In a model with 4 columns, row 2 and column 1 give child 2 * 4 + 1 = 9.
    event.setChild(item.row() * item.model()->columnCount() + item.column());
    QAccessible::updateAccessibility(&event);
}

} // namespace

void AccessibleListView::currentChanged(const QModelIndex& current, const QModelIndex& previous)
{
    if (QAccessible::isActive() && hasFocus())
        report(QAccessible::Focus, this, current);
    QAbstractItemView::currentChanged(current, previous);
}

void AccessibleListView::selectionChanged(const QItemSelection& selected, const QItemSelection& deselected)
{
    if (QAccessible::isActive()) {
        // An empty selection gives an invalid index here, which report() drops.
        report(QAccessible::SelectionAdd, this, selected.indexes().value(0));
        report(QAccessible::SelectionRemove, this, deselected.indexes().value(0));
    }
    QAbstractItemView::selectionChanged(selected, deselected);
}
