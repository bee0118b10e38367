#pragma once

class QAbstractItemView;

// Has an arrow key select the row that has the focus while nothing is selected, in place of the next one, and
// Return select it before the view gets the key.
void selectFocusedRowByArrows(QAbstractItemView* view);

// Selects the row that has the focus. If there is none, or something is selected, returns false.
bool selectFocusedRow(QAbstractItemView* view);
