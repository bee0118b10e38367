#pragma once

#include <QObject>

class QAbstractItemModel;
class QAbstractItemView;
class QModelIndex;

// Keeps a list from selecting the neighbour of a row that is removed: the user hasn't chosen that one. Owned
// by the view. Create it before the view gets the model and its selection, so that it is notified first.
class RemovedRows : public QObject
{
public:
    RemovedRows(const QAbstractItemModel* model, QAbstractItemView* view);

    // Returns whether the selection changes now because rows are removed, and not because of the user.
    bool areBeingRemoved() const { return m_areBeingRemoved; }

private:
    void onAboutToBeRemoved(const QModelIndex& parent, int first, int last);

    QAbstractItemView* const m_view;
    bool m_areBeingRemoved = false;
};
