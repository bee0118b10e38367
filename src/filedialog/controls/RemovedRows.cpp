/*
 * Notes while a model is removing rows, and clears the view's current index beforehand if it is
 * among them.
 */
#include "filedialog/controls/RemovedRows.h"

#include <QAbstractItemView>

RemovedRows::RemovedRows(const QAbstractItemModel* model, QAbstractItemView* view)
    : QObject(view)
    , m_view(view)
{
    connect(model, &QAbstractItemModel::rowsAboutToBeRemoved, this, &RemovedRows::onAboutToBeRemoved);
    connect(model, &QAbstractItemModel::rowsRemoved, this, [this] { m_areBeingRemoved = false; });
}

void RemovedRows::onAboutToBeRemoved(const QModelIndex& parent, int first, int last)
{
    m_areBeingRemoved = true;
    const QModelIndex current = m_view->currentIndex();
    // Without a current index, the selection model has no reason to move to a neighbouring row.
    if (current.isValid() && current.parent() == parent && current.row() >= first && current.row() <= last)
        m_view->selectionModel()->setCurrentIndex({}, QItemSelectionModel::NoUpdate);
}
