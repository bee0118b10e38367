#pragma once

class QAbstractItemView;

// Makes Up, Down and Return select the row that has the focus if nothing is selected. Otherwise, Up and Down
// would select the row next to it. Return also reaches the view.
void selectFocusedRowByArrows(QAbstractItemView* view);

// Selects the row that has the focus. If there is none, or if something is selected, returns false.
bool selectFocusedRow(QAbstractItemView* view);
