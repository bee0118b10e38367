#pragma once

#include <QVector>

class QTreeView;

// Hides the columns while the list is so narrow that the first column, which has the names, would be hardly
// readable. Call it after the columns have their widths.
void hideColumnsWhileNarrow(QTreeView* list, const QVector<int>& columns);
