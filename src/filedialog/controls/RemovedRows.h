#pragma once

#include <QObject>

class QAbstractItemModel;
class QAbstractItemView;
class QModelIndex;

// Keeps a list from selecting another row when the selected one is removed. Owned by the view. Create it
// before the view gets its model and its selection model, so that it is notified first.
class RemovedRows : public QObject
{
public:
    RemovedRows(const QAbstractItemModel* model, QAbstractItemView* view);

    // Returns whether a change of the selection is caused by the removal of rows.
    bool areBeingRemoved() const { return m_areBeingRemoved; }

private:
    void onAboutToBeRemoved(const QModelIndex& parent, int first, int last);

    QAbstractItemView* const m_view;
    bool m_areBeingRemoved = false;
};
