#pragma once

class QAbstractItemView;

// If nothing is selected, lets Up and Down select the row that has the focus, not its neighbour, and Return
// select it before the view gets the key.
void selectFocusedRowByArrows(QAbstractItemView* view);

// Selects the row that has the focus. If there is none, or if something is selected, returns false.
bool selectFocusedRow(QAbstractItemView* view);
