#pragma once

#include <QVector>

class QTreeView;

// Hides the columns while the list is so narrow that the first column, which has the names, would be hard to
// read. Call it after the columns' widths have been set.
void hideColumnsWhileNarrow(QTreeView* list, const QVector<int>& columns);
