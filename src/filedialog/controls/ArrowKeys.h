#pragma once

class QAbstractItemView;

// While nothing is selected, an arrow key selects the row that has the focus, and doesn't pass it by.
void selectFocusedRowByArrows(QAbstractItemView* view);
